// Letters of UTF-8 texts. Damaged bytes come out as strange letters, one each.
#pragma once

#include <cstdint>
#include <string_view>

inline bool IsCharStart(char byte) {
    return (byte & 0xC0) != 0x80;
}

// The bytes of the letter that begins there.
inline std::string_view CharAt(std::string_view words, size_t start) {
    size_t end = start + 1;
    while (end < words.size() && !IsCharStart(words[end])) end++;
    return words.substr(start, end - start);
}

// The letter that begins there; `at` moves on to the next one.
inline char32_t NextChar(std::string_view words, size_t& at) {
    const std::string_view letter = CharAt(words, at);
    at += letter.size();
    const auto first = uint8_t(letter[0]);
    char32_t code = first < 0x80 ? first : first < 0xE0 ? first & 0x1F : first < 0xF0 ? first & 0x0F : first & 0x07;
    for (const char more : letter.substr(1)) code = code << 6 | (more & 0x3F);
    return code;
}
