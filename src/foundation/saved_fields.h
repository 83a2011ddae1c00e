// How a record's fields are written and read. Include it in the record's .cpp file only.
#pragma once
#include "engine/data/records.h"
#include "foundation/json_encrypt_data.h"

template <class Fields>
Value SavedFields<Fields>::Write() const {
    return WriteRecord<Fields>(*this);
}

template <class Fields>
std::string SavedFields<Fields>::Read(const Value& from) {
    return ReadRecord<Fields>(from, *this);
}
