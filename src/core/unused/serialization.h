// Serialisation wrappers for plain structs (engine/data/records.h). Include it in .cpp files only. A dictionary needs
// no wrapper: WriteRecord writes an OrderedMap as {"keys":[…],"values":[…]}.
#pragma once
#include "core/keyed_archiver.h"
#include "engine/data/records.h"

// A list as a record of its own: {"target":[…]}.
template <class T>
struct Serialization {
    std::vector<T> target;
    std::vector<T>& ToList() { return target; }
};

// An archivable object that stores all of `Fields` as one JSON string under its key.
template <class Fields>
class JsonCoding : public Fields {
public:
    virtual ~JsonCoding() = default;
    virtual std::string GetKey() const = 0;
    void EncodeWithCoder(VLEncoder& coder) const { coder.Encode(PrintJson(WriteRecord<Fields>(*this)), GetKey()); }
    void InitWithCoder(const VLDecoder& coder) { ReadRecord<Fields>(ParseJson(coder.Decode(GetKey(), "{}")), *this); }
};
