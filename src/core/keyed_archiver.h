// Keyed serialisation of small objects to JSON files. An object lists its fields in two methods:
//     void EncodeWithCoder(VLEncoder& coder) const { coder.Encode(level, "1"); }
//     void InitWithCoder(const VLDecoder& coder) { level = coder.Decode("1", 0); }
#pragma once
#include <map>
#include <optional>
#include <ranges>

#include "core/vl_json.h"
#include "core/vl_string.h"
#include "engine/base/log.h"

class VLEncoder;
class VLDecoder;

template <class T>
concept VLNumber = std::is_arithmetic_v<T>;

template <class T>
concept IVLCoding = requires(T& object, VLEncoder& encoder, const VLDecoder& decoder) {
    object.EncodeWithCoder(encoder);
    object.InitWithCoder(decoder);
};

// Dirty flag for archivable objects.
class VLCoding {
public:
    // Not called by the game
    bool IsCoderNeed() const { return _isCoderNeed; }
    void DataChanged() { _isCoderNeed = true; }
    void CoderCompleted() { _isCoderNeed = false; }

private:
    bool _isCoderNeed = false;
};

class VLEncoder {
public:
    // Overwriting a key keeps its position. An empty string isn't stored, so decoding it returns the default.
    void Encode(VLNumber auto value, std::string_view key) { Set(key, *ToJson(value)); }
    void Encode(std::string_view value, std::string_view key);

    std::string Json() const;
    // Null for what an archive can't hold: an empty pointer or optional, an enum outside a list, any other type.
    template <class T>
    static std::optional<std::string> ToJson(const T& value, bool isNested = false);

    // Not called by the game
    void EncodeObjectForKey(const IVLCoding auto& object, std::string_view key) { Set(key, *ToJson(object)); }
    template <std::ranges::range List>
    void EncodeArrayForKey(const List& list, std::string_view key) {
        Set(key, ListToJson(
                     list, requires { list.capacity(); } ? "list" : "array"));
    }
    void EncodeDictionaryForKey(const std::ranges::range auto& map, std::string_view key) { Set(key, MapToJson(map)); }

private:
    void Set(std::string_view key, std::string json);
    static std::string Quoted(std::string_view text);
    static std::string RealToJson(std::string text, bool needsFraction);
    template <class List>
    static std::string ListToJson(const List& list, const char* kind);
    template <class Map>
    static std::string MapToJson(const Map& map, bool isNested = false);

    std::vector<std::pair<std::string, std::string>> _encodeDic;  // the values as JSON
};

// Reads leniently (vl_json.h). `otherwise` is returned for a missing key or a value that can't be converted. A decoded
// enum needs a function `bool IsDefined(Enum)` in its namespace.
class VLDecoder {
public:
    explicit VLDecoder(const Value& values) : _decodeData(values) {}

    template <VLNumber T>
    T Decode(std::string_view key, T otherwise) const {
        return Json::TryToGetValue(_decodeData, key, otherwise);
    }
    std::string Decode(std::string_view key, std::string otherwise) const {
        return Json::TryToGetValue(_decodeData, key, std::move(otherwise));
    }
    template <IVLCoding T>
    T DecodeObjectForKey(std::string_view key, T otherwise = {}) const {
        return _decodeData.Has(key) ? Element<T>(_decodeData[key]) : otherwise;
    }
    template <class T>  // strings, enums or objects
    std::vector<T> DecodeArrayForKey(std::string_view key, std::vector<T> otherwise = {}) const {
        return ToArray<T>(_decodeData[key]).value_or(std::move(otherwise));
    }
    template <class Key, IVLCoding T>  // keys: strings, ints or enums
    std::map<Key, T> DecodeDictionaryForKey(std::string_view key, std::map<Key, T> otherwise = {}) const {
        return ToDictionary<Key, T>(_decodeData[key]).value_or(std::move(otherwise));
    }

    template <class T>
    static T Element(const Value& value);
    template <class T>
    static std::optional<std::vector<T>> ToArray(const Value& value);
    template <class Key, class T>
    static std::optional<std::map<Key, T>> ToDictionary(const Value& value);

private:
    const Value& _decodeData;
};

// A secret key encrypts the file. Reading returns null if the file is missing, damaged or has a different key.
namespace VLKeyedArchiver {

std::string Archive(std::string json, std::string_view secretKey = "");  // returns the file's bytes
bool ArchiveJsonToFile(std::string json, const std::string& file, std::string_view secretKey = "");
Value UnarchiveJsonDataWithFile(const std::string& file, std::string_view secretKey = "");

template <IVLCoding T>
std::optional<T> UnarchiveObjectWithFile(const std::string& file, std::string_view secretKey = "") {
    const Value json = UnarchiveJsonDataWithFile(file, secretKey);
    return json.IsNull() ? std::nullopt : std::optional(VLDecoder::Element<T>(json));
}

// Not called by the game
std::string UnarchiveJsonWithFile(const std::string& file, std::string_view secretKey = "");
bool ArchiveObjectToFile(const auto& object, const std::string& file, std::string_view secretKey = "") {
    return ArchiveJsonToFile(VLEncoder::ToJson(object).value_or(""), file, secretKey);
}
template <class T>
std::optional<std::vector<T>> UnarchiveArrayWithFile(const std::string& file, std::string_view secretKey = "") {
    return VLDecoder::ToArray<T>(UnarchiveJsonDataWithFile(file, secretKey));
}
template <class Key, IVLCoding T>
std::optional<std::map<Key, T>> UnarchiveDictionaryWithFile(const std::string& file, std::string_view secretKey = "") {
    return VLDecoder::ToDictionary<Key, T>(UnarchiveJsonDataWithFile(file, secretKey));
}

}  // namespace VLKeyedArchiver

#include "core/keyed_archiver_impl.h"
