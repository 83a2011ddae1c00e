// What the Unicode standard says about a letter.
#pragma once
#include <string_view>

std::string_view GeneralCategory(char32_t letter);  // "Lu", "Zs", "Cn", ...
bool IsWhiteSpace(char32_t letter);
