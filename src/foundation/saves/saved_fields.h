// Serialisation of SavedFields. Include it only in the record's .cpp file.
#pragma once
#include <algorithm>
#include <limits>

#include "engine/data/records.h"
#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/unix_time.h"

// Clamps a field in Validate. Works for enums too.
template <class T>
void Limit(T& field, std::type_identity_t<T> least, std::type_identity_t<T> most = std::numeric_limits<T>::max()) {
    field = std::clamp(field, least, most);
}

// Limits numbers from a damaged or edited save, so that sums can't overflow.
template <class T>
void DropExtremesIn(T& field) {
    constexpr int LargestCount = 100'000'000;
    constexpr int64_t Latest = 253'402'300'799;  // the end of the year 9999
    if constexpr (std::is_same_v<T, int>) {
        Limit(field, -LargestCount, LargestCount);
    } else if constexpr (std::is_same_v<T, UnixTime> || std::is_floating_point_v<T>) {
        if (field < T(-Latest) || field > T(Latest)) field = 0;
    } else if constexpr (records::Vector<T> || records::Array<T>) {
        for (auto& item : field) DropExtremesIn(item);
    } else if constexpr (std::is_aggregate_v<T>) {
        fields::Each(field, [](std::string_view, auto& inner) { DropExtremesIn(inner); });
    }
}

template <class Fields>
Value SavedFields<Fields>::Write() const {
    return WriteRecord<Fields>(*this);
}

template <class Fields>
std::string SavedFields<Fields>::Read(const Value& from) {
    return ReadRecord<Fields>(from, *this);
}

template <class Fields>
void SavedFields<Fields>::DropExtremes() {
    DropExtremesIn<Fields>(*this);
}
