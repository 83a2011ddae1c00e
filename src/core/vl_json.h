// Lenient reads of parsed JSON: strings are read as numbers, numbers as bools, fractions as the nearest integer.
#pragma once
#include <optional>

#include "engine/data/value.h"

namespace Json {

// T: bool, int, int64_t, float, double or std::string. Null if the value can't be converted.
template <class T>
std::optional<T> TryGet(const Value& value);

template <class T>
T TryToGetValue(const Value& object, std::string_view key, T otherwise) {
    return TryGet<T>(object[key]).value_or(std::move(otherwise));
}
template <class T>
T TryToGetValue(const Value& array, int index, T otherwise) {
    return TryGet<T>(array[size_t(index)]).value_or(std::move(otherwise));
}

}  // namespace Json
