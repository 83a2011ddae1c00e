// String utilities: UTF-8 characters, emoji detection, URL encoding.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace StringUtil {

// Splits UTF-8 text into characters by their lead bytes, without validating it.
std::vector<std::string_view> ConvertToArray(std::string_view text);
int UTF8len(std::string_view text);  // capped at 1001
// Symbols such as © and the dashes and arrows from U+2000 to U+2B7F count too.
bool IsEmoji(std::string_view character);
std::string MyEscapeURL(std::string_view text);  // percent-encoding; a space becomes %20
std::string UrlDecoded(std::string_view text);

// Not called by the game
bool HasEmoji(std::string_view text);

}  // namespace StringUtil
