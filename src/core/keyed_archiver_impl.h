// Definitions of the templates declared in keyed_archiver.h.
#pragma once
#include "core/keyed_archiver.h"

// The order of the branches matters: a string is also a range, so it has to be caught before the
// range branch, and an object that encodes itself is taken as such even if it could be iterated.
// What can be dereferenced comes last and is replaced by its target.
template <class T>
std::optional<std::string> VLEncoder::ToJson(const T& value, [[maybe_unused]] bool isNested) {
    if constexpr (std::is_floating_point_v<T>) {
        // A double keeps a fraction and a float doesn't: 2 is written as 2.0 or as 2.
        return RealToJson(VLString::ToString(value), std::is_same_v<T, double>);
    } else if constexpr (std::is_integral_v<T>) {
        return VLString::ToString(value);
    } else if constexpr (std::is_convertible_v<T, std::string_view>) {
        return Quoted(value);
    } else if constexpr (IVLCoding<T>) {
        VLEncoder coder;
        value.EncodeWithCoder(coder);
        return coder.Json();
    } else if constexpr (std::ranges::range<T>) {
        // Elements with a member `first` make a map, so a vector of pairs is written as an object
        // too.
        if constexpr (requires { std::begin(value)->first; }) {
            return MapToJson(value, isNested);
        } else {
            return ListToJson(value, "list");
        }
    } else if constexpr (requires { *value; }) {
        return value ? ToJson(*value, isNested) : std::nullopt;
    } else {
        return {};
    }
}

template <class List>
std::string VLEncoder::ListToJson(const List& list, const char* kind) {
    std::string json;
    for (const auto& item : list) {
        std::optional<std::string> text = ToJson(item, true);
        // ToJson returns null for an enum, so enums in a list are written here as their numbers.
        if constexpr (std::is_enum_v<std::ranges::range_value_t<List>>) text = ToJson(int64_t(item));
        if (text) {
            json += (json.empty() ? "" : ",") + *text;
        } else {
            // The item is left out and not replaced by null, so the items after it move up one
            // place.
            LogWarning("VLCoder unsupport object found in {}!", kind);
        }
    }
    return "[" + json + "]";
}

template <class Map>
std::string VLEncoder::MapToJson(const Map& map, bool isNested) {
    VLEncoder coder;
    for (const auto& [key, item] : map) {
        using Key = std::remove_cvref_t<decltype(key)>;
        constexpr bool IsText = std::is_convertible_v<Key, std::string_view>;
        std::string name;
        if constexpr (IsText) {
            name = key;
        } else if constexpr (std::is_enum_v<Key>) {
            name = VLString::ToString(int64_t(key));
        } else if constexpr (std::is_arithmetic_v<Key>) {
            name = VLString::ToString(key);
        }
        // An empty name is accepted only for a text key in a map that isn't nested. For other keys
        // it means that the type can't be turned into a name.
        if (name.empty() && (isNested || !IsText)) {
            LogWarning("VLEncoder unsupport key found in dictionary!");
        } else if (const std::optional<std::string> text = ToJson(item, true)) {
            // Set replaces by name, so if two keys give the same name, the last value wins at the
            // first one's position.
            coder.Set(name, *text);
        } else {
            LogWarning("VLEncoder unsupport object found in dictionary!");
        }
    }
    return coder.Json();
}

// Always returns a T, which must be default-constructible. Strings and objects are read directly;
// an enum must be based on int or int64_t.
template <class T>
T VLDecoder::Element(const Value& value) {
    T element{};
    if constexpr (std::is_same_v<T, std::string>) {
        element = value.Text();
    } else if constexpr (!std::is_enum_v<T>) {
        element.InitWithCoder(VLDecoder(value));
    } else if constexpr (std::is_same_v<std::underlying_type_t<T>, int> ||
                         std::is_same_v<std::underlying_type_t<T>, int64_t>) {
        // An unreadable value is read as 0 and then checked like any other number. If the number
        // isn't defined, the result is T{}, whose number is 0.
        const T read = T(Json::TryGet<std::underlying_type_t<T>>(value).value_or(0));
        if (IsDefined(read)) return read;
        LogWarning("VLDecoder GetEnumValue missed enum value!");
    } else {
        LogWarning("VLDecoder unsupport not base type enum value!");
    }
    return element;
}

template <class T>
std::optional<std::vector<T>> VLDecoder::ToArray(const Value& value) {
    // Null tells the caller to use its default, whereas an empty list gives an empty vector. Each
    // item yields one element, so positions are kept even where an enum value is unknown.
    if (!value.IsList()) return {};
    std::vector<T> list;
    for (const Value& item : value.Items()) list.push_back(Element<T>(item));
    return list;
}

template <class Key, class T>
std::optional<std::map<Key, T>> VLDecoder::ToDictionary(const Value& value) {
    if (!value.IsMap()) return {};
    if constexpr (std::is_enum_v<Key>) {
        // Keys are read as int below, so an enum with another base type rejects the whole
        // dictionary and the caller's default applies.
        if (!std::is_same_v<std::underlying_type_t<Key>, int>) {
            LogWarning("VLDecoder unsupport not int enum key!");
            return {};
        }
    }
    std::map<Key, T> map;
    for (const auto& [name, item] : value.Members()) {
        if constexpr (std::is_same_v<Key, std::string>) {
            map[name] = Element<T>(item);
        } else {
            std::optional<int> number = Json::TryGet<int>(name);
            if constexpr (std::is_enum_v<Key>) {
                // An undefined enum number is treated like a key that isn't a number: this entry
                // is skipped with a warning and the others are kept.
                if (number && !IsDefined(Key(*number))) number.reset();
            }
            if (number) {
                map[Key(*number)] = Element<T>(item);
            } else {
                LogWarning("VLDecoder unsupport string key convert to {} key!", std::is_enum_v<Key> ? "enum" : "int");
            }
        }
    }
    return map;
}
