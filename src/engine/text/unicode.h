// Unicode character properties.
#pragma once
#include <string_view>

std::string_view GeneralCategory(char32_t character);  // "Lu", "Zs", "Cn", ...
bool IsWhiteSpace(char32_t character);
