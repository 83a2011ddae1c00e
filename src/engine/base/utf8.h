// Iterating over the characters of UTF-8 text. Invalid bytes decode to arbitrary code points.
#pragma once

#include <cstdint>
#include <string_view>

inline bool IsCharStart(char byte) {
    return (byte & 0xC0) != 0x80;
}

// The bytes of the character that begins at `start`.
inline std::string_view CharAt(std::string_view text, size_t start) {
    size_t end = start + 1;
    while (end < text.size() && !IsCharStart(text[end])) end++;
    return text.substr(start, end - start);
}

// Decodes the character at `at` and advances `at` past it.
inline char32_t NextChar(std::string_view text, size_t& at) {
    const std::string_view bytes = CharAt(text, at);
    at += bytes.size();
    const auto first = uint8_t(bytes[0]);
    char32_t code = first < 0x80 ? first : first < 0xE0 ? first & 0x1F : first < 0xF0 ? first & 0x0F : first & 0x07;
    for (const char more : bytes.substr(1)) code = code << 6 | (more & 0x3F);
    return code;
}
