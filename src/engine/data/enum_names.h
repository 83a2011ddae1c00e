// Reads an enum from its name in a JSON file.
#pragma once

#include <string_view>
#include <utility>

#include "engine/data/value.h"

// Returns false and leaves `to` unchanged if the name isn't in the table.
template <class T, size_t N>
bool ReadEnum(const Value& from, T& to, const std::pair<std::string_view, T> (&names)[N]) {
    for (const auto& [name, value] : names) {
        if (from.Text() != name) continue;
        to = value;
        return true;
    }
    return false;
}
