// Small objects in JSON files, each field under a key. The object says which in two methods:
//     void EncodeWithCoder(VLEncoder& coder) const { coder.Encode(level, "1"); }
//     void InitWithCoder(const VLDecoder& coder) { level = coder.Decode("1", 0); }
// Lists, maps and plain structs go through engine/data/records.h: coder.Encode(WriteRecord(prices), "2") and
// ReadRecord(coder["2"], prices).
#pragma once
#include <concepts>
#include <optional>

#include "engine/data/value.h"

class VLEncoder {
public:
    // A key that is there already keeps its place. An empty text isn't stored: reading gives the default then.
    void Encode(const Value& value, std::string_view key);
    void Encode(std::same_as<float> auto value, std::string_view key) { Encode(Shortest(value), key); }
    const Value& EncodeDic() const { return _values; }

private:
    static Value Shortest(float value);
    Value _values = Value::Map();
};

// Reads leniently: texts are read as numbers, numbers as switches, fractions as the nearest whole number. The default
// is for a missing key and for what still isn't such a thing.
class VLDecoder {
public:
    explicit VLDecoder(const Value& values) : _values(values) {}
    bool Decode(std::string_view key, bool otherwise) const;
    int Decode(std::string_view key, int otherwise) const;
    int64_t Decode(std::string_view key, int64_t otherwise) const;
    float Decode(std::string_view key, float otherwise) const;
    double Decode(std::string_view key, double otherwise) const;
    std::string Decode(std::string_view key, const char* otherwise) const;
    const Value& operator[](std::string_view key) const { return _values[key]; }

private:
    const Value& _values;
};

// With a secret key the file is enciphered.
namespace VLKeyedArchiver {

std::string Archive(const Value& json, std::string_view secretKey = "");  // the bytes of such a file
bool ArchiveJsonToFile(const Value& json, const std::string& file, std::string_view secretKey = "");
// None for a file that is missing or damaged, or that was written with another key.
Value UnarchiveJsonWithFile(const std::string& file, std::string_view secretKey = "");

template <class T>
bool ArchiveObjectToFile(const T& object, const std::string& file, std::string_view secretKey = "") {
    VLEncoder coder;
    object.EncodeWithCoder(coder);
    return ArchiveJsonToFile(coder.EncodeDic(), file, secretKey);
}
template <class T>
std::optional<T> UnarchiveObjectWithFile(const std::string& file, std::string_view secretKey = "") {
    const Value json = UnarchiveJsonWithFile(file, secretKey);
    if (json.IsNone()) return {};
    T object;
    object.InitWithCoder(VLDecoder(json));
    return object;
}

}  // namespace VLKeyedArchiver
