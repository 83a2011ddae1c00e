#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace StringUtil {

// The characters of a UTF-8 text, cut by their first bytes alone.
std::vector<std::string_view> ConvertToArray(std::string_view text);
int UTF8len(std::string_view text);  // 1001 for everything longer
// Signs such as © and the dashes and arrows from U+2000 to U+2B7F count too.
bool IsEmoji(std::string_view character);
bool HasEmoji(std::string_view text);
std::string UrlEncoded(std::string_view text);  // as a part of an address; blanks as %20
std::string UrlDecoded(std::string_view text);

}  // namespace StringUtil
