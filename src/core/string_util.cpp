/*
 * Steps through UTF-8 by lead bytes, tests single characters against byte ranges to find emoji,
 * and leaves URL encoding to libcurl.
 */
#include "core/string_util.h"

#include <curl/curl.h>

#include <algorithm>
#include <cstdint>
#include <memory>

namespace {

constexpr int MaxLength = 1001;

// Tries the longest size first. The shifted mask, cut to a byte, is the smallest lead byte of that
// size: for 3 it is 0xE0, so 0xE2 gives 3. ASCII and stray continuation bytes give 1.
size_t CharacterSize(char first) {
    const auto byte = uint8_t(first);
    for (size_t size = 6; size > 1; size--) {
        if (byte >= uint8_t(0xff00 >> size)) return size;
    }
    return 1;
}

struct Range {
    std::string_view from, to;  // compared per byte, inclusive
};
// Both ends of a range must have the same length, because IsEmoji checks the size of `from` only
// and then reads both.
constexpr Range EmojiRanges[] = {
    {"\xC2\xA9", "\xC2\xA9"},
    {"\xC2\xAE", "\xC2\xAE"},
    {"\xE2\x80\x80", "\xE2\xAD\xBF"},
    {"\xF0\x9F\x80\x80", "\xF0\x9F\x99\xBF"},
    {"\xF0\x9F\x9A\x80", "\xF0\x9F\x9A\xBE"},
    {"\xF0\x9F\x9B\x80", "\xF0\x9F\x9B\x80"},
    {"\x23\xE2\x83\xA3", "\x39\xE2\x83\xA3"},  // a digit in a keycap
};

}  // namespace

std::vector<std::string_view> StringUtil::ConvertToArray(std::string_view text) {
    std::vector<std::string_view> characters;
    while (!text.empty()) {
        // substr stops at the end of the text, so a cut-off last character becomes a shorter
        // piece. The pieces point into the caller's text, which must outlive them.
        characters.push_back(text.substr(0, CharacterSize(text.front())));
        text.remove_prefix(characters.back().size());
    }
    return characters;
}

int StringUtil::UTF8len(std::string_view text) {
    int count = 0;
    while (!text.empty() && count < MaxLength) {
        // remove_prefix must not go past the end, which a cut-off last character would cause
        // without the min.
        text.remove_prefix(std::min(CharacterSize(text.front()), text.size()));
        ++count;
    }
    return count;
}

bool StringUtil::IsEmoji(std::string_view character) {
    return std::ranges::any_of(EmojiRanges, [&](const Range& range) {
        if (character.size() != range.from.size()) return false;
        for (size_t i = 0; i < character.size(); i++) {
            const auto byte = uint8_t(character[i]);
            if (byte < uint8_t(range.from[i]) || byte > uint8_t(range.to[i])) return false;
        }
        return true;
    });
}

bool StringUtil::HasEmoji(std::string_view text) {
    return std::ranges::any_of(ConvertToArray(text), IsEmoji);
}

std::string StringUtil::MyEscapeURL(std::string_view text) {
    // libcurl takes length 0 as a request to measure the text itself, which needs a terminating
    // null that a string_view may lack.
    if (text.empty()) return "";
    const std::unique_ptr<char, void (*)(void*)> encoded(curl_easy_escape(nullptr, text.data(), int(text.size())),
                                                         curl_free);
    return encoded ? encoded.get() : "";
}

std::string StringUtil::UrlDecoded(std::string_view text) {
    if (text.empty()) return "";
    int length = 0;
    const std::unique_ptr<char, void (*)(void*)> decoded(
        curl_easy_unescape(nullptr, text.data(), int(text.size()), &length), curl_free);
    // Uses the returned length, so a decoded null byte doesn't end the string: "a%00b" gives 3
    // bytes.
    return decoded ? std::string(decoded.get(), size_t(length)) : "";
}
