// Words that files use for values.
#pragma once

#include <string_view>
#include <utility>

#include "engine/data/value.h"

// False, and `to` stays as it is, when it is none of the words.
template <class T, size_t N>
bool ReadEnum(const Value& from, T& to, const std::pair<std::string_view, T> (&words)[N]) {
    for (const auto& [word, meaning] : words) {
        if (from.Text() != word) continue;
        to = meaning;
        return true;
    }
    return false;
}
