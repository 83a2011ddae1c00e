// JSON serialisation of plain structs (records), by reflection. Include it in .cpp files only.
#pragma once
#include <array>
#include <charconv>
#include <concepts>
#include <cstdlib>
#include <iterator>
#include <map>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/data/fields.h"
#include "engine/data/value.h"

// Reads into an existing record. A field that is missing or has the wrong type keeps its value; unknown keys are
// ignored. Returns the path of the first field with the wrong type ("." for the value itself), or "" on success.
template <class T>
std::string ReadRecord(const Value& from, T& to);
// Writes fields in declaration order, enums as numbers. A map with non-string keys becomes two lists,
// {"keys":[...],"values":[...]}; ReadRecord treats a missing list or a duplicate key as a wrong type.
template <class T>
Value WriteRecord(const T& from);

namespace records {

template <class T, template <class...> class Template>
inline constexpr bool IsInstanceOf = false;
template <template <class...> class Template, class... A>
inline constexpr bool IsInstanceOf<Template<A...>, Template> = true;
template <class T>
inline constexpr bool IsStdArray = false;
template <class T, size_t N>
inline constexpr bool IsStdArray<std::array<T, N>> = true;

template <class T>
concept Vector = IsInstanceOf<T, std::vector>;
template <class T>
concept Array = IsStdArray<T>;
template <class T>
concept Optional = IsInstanceOf<T, std::optional>;
template <class T>
concept Map = IsInstanceOf<T, OrderedMap> || IsInstanceOf<T, std::map>;
template <class T>
concept StringMap = Map<T> && std::same_as<std::remove_cvref_t<decltype(T().begin()->first)>, std::string>;

inline std::string Within(std::string_view outer, const std::string& inner) {
    return inner == "." ? std::string(outer) : std::string(outer) + "." + inner;
}

inline double Shortest(float number) {  // 4.99, not 4.989999771118164
    char text[32]{};
    std::to_chars(text, std::end(text), number);
    return std::strtod(text, nullptr);  // not every library has std::from_chars for reals
}

}  // namespace records

// A type with a custom file format provides bool ReadValue(const Value&, T&), which returns false for invalid input,
// and Value WriteValue(const T&) if it is written too.
template <class T>
concept ReadsItself = requires(const Value& from, T& to) {
    { ReadValue(from, to) } -> std::same_as<bool>;
};

template <class T>
concept WritesItself = requires(const T& from) {
    { WriteValue(from) } -> std::same_as<Value>;
};

template <class T>
std::string ReadRecord(const Value& from, T& to) {
    const std::string wrong = ".";
    if constexpr (ReadsItself<T>) {
        if (!ReadValue(from, to)) return wrong;
    } else if constexpr (std::is_same_v<T, Value>) {
        to = from;
    } else if constexpr (std::is_same_v<T, bool>) {
        if (!from.IsBool()) return wrong;
        to = from.Bool();
    } else if constexpr (std::is_enum_v<T> || std::is_integral_v<T>) {
        const int64_t number = from.Integer(int64_t(to));
        if (!from.IsNumber() || number != int64_t(T(number))) return wrong;
        to = T(number);
    } else if constexpr (std::is_floating_point_v<T>) {
        if (!from.IsNumber()) return wrong;
        to = static_cast<T>(from.Real());
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (!from.IsText()) return wrong;
        to = from.Text();
    } else if constexpr (records::Vector<T>) {
        if (!from.IsList()) return wrong;
        T items;
        items.reserve(from.Size());
        std::string first;
        for (const Value& value : from.Items()) {
            typename T::value_type item{};
            const std::string path = ReadRecord(value, item);
            if (!path.empty() && first.empty()) first = records::Within(std::to_string(items.size()), path);
            items.push_back(std::move(item));
        }
        to = std::move(items);
        return first;
    } else if constexpr (records::Array<T>) {
        if (!from.IsList()) return wrong;
        std::string first = from.Size() > to.size() ? wrong : "";
        for (size_t i = 0; i < std::min(from.Size(), to.size()); i++) {
            const std::string path = ReadRecord(from[i], to[i]);
            if (!path.empty() && first.empty()) first = records::Within(std::to_string(i), path);
        }
        return first;
    } else if constexpr (records::Optional<T>) {
        if (from.IsNull()) {
            to.reset();
            return "";
        }
        typename T::value_type item = to.value_or(typename T::value_type{});
        const std::string path = ReadRecord(from, item);
        if (path != wrong) to = std::move(item);
        return path;
    } else if constexpr (records::StringMap<T>) {
        if (!from.IsMap()) return wrong;
        T items;
        std::string first;
        for (const auto& [key, value] : from.Members()) {
            const std::string path = ReadRecord(value, items[key]);
            if (!path.empty() && first.empty()) first = records::Within(key, path);
        }
        to = std::move(items);
        return first;
    } else if constexpr (records::Map<T>) {
        const Value &keys = from["keys"], &values = from["values"];
        if (!keys.IsList() || !values.IsList()) return wrong;
        T items;
        std::string first;
        for (size_t i = 0; i < std::min(keys.Size(), values.Size()); i++) {
            std::remove_cvref_t<decltype(*items.begin())> item;
            if (!ReadRecord(keys[i], item.first).empty()) return wrong;
            const std::string path = ReadRecord(values[i], item.second);
            if (!path.empty() && first.empty()) first = records::Within("values." + std::to_string(i), path);
            if (!items.insert(std::move(item)).second) return wrong;
        }
        to = std::move(items);
        return first;
    } else {
        if (!from.IsMap()) return wrong;
        std::string first;
        fields::Each(to, [&](std::string_view name, auto& field) {
            const Value* value = from.Find(name);
            if (!value) return;
            const std::string path = ReadRecord(*value, field);
            if (!path.empty() && first.empty()) first = records::Within(name, path);
        });
        return first;
    }
    return "";
}

template <class T>
Value WriteRecord(const T& from) {
    if constexpr (WritesItself<T>) {
        return WriteValue(from);
    } else if constexpr (std::is_same_v<T, Value> || std::is_same_v<T, bool> || std::is_same_v<T, std::string>) {
        return from;
    } else if constexpr (std::is_enum_v<T> || std::is_integral_v<T>) {
        return static_cast<int64_t>(from);
    } else if constexpr (std::is_same_v<T, float>) {
        return records::Shortest(from);
    } else if constexpr (std::is_floating_point_v<T>) {
        return static_cast<double>(from);
    } else if constexpr (records::Vector<T> || records::Array<T>) {
        Value::List items;
        for (const auto& item : from) items.push_back(WriteRecord<typename T::value_type>(item));
        return items;
    } else if constexpr (records::Optional<T>) {
        return from ? WriteRecord(*from) : Value();
    } else if constexpr (records::StringMap<T>) {
        Value::Map members;
        for (const auto& [key, item] : from) members.push_back({key, WriteRecord(item)});
        return members;
    } else if constexpr (records::Map<T>) {
        Value::List keys, values;
        for (const auto& [key, item] : from) {
            keys.push_back(WriteRecord(key));
            values.push_back(WriteRecord(item));
        }
        return Value::Map{{"keys", std::move(keys)}, {"values", std::move(values)}};
    } else {
        Value::Map members;
        fields::Each(from, [&](std::string_view name, const auto& field) {
            members.push_back({std::string(name), WriteRecord(field)});
        });
        return members;
    }
}
