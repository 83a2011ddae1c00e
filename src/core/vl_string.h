// Number parsing and formatting. The parser accepts surrounding spaces, a leading or trailing sign, parentheses for
// negatives, thousands separators, a decimal point, an exponent and a currency sign. "12.0" is an integer, "12.5"
// isn't.
#pragma once
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace VLString {

std::optional<int64_t> ParseInteger(std::string_view text);
std::optional<double> ParseReal(std::string_view text);

// These return `otherwise` if the text is empty, not a number or out of range.
int IntValue(std::string_view text, int otherwise = 0);
int64_t Int64Value(std::string_view text, int64_t otherwise = 0);
float FloatValue(std::string_view text, float otherwise = 0);
double DoubleValue(std::string_view text, double otherwise = 0);
bool BoolValue(std::string_view text);            // "true" (case-insensitive) or "1"
std::vector<int> IntList(std::string_view text);  // "1,50,3"; an invalid entry reads as 0

// "true", "12", "0.25", "5E-05": the shortest text that round-trips; very large and small numbers get an exponent.
std::string ToString(bool value);
std::string ToString(float value);
std::string ToString(double value);
std::string ToString(std::integral auto value) {
    return std::to_string(value);
}

}  // namespace VLString

namespace MyInteger {

std::string ToThousandth(int64_t number);  // "1 234 567"; negative numbers stay as they are

}  // namespace MyInteger

namespace VLMath {

// Relative tolerance of one millionth, so only 0 is nearly equal to 0.
bool NearlyEqual(double a, double b);

}  // namespace VLMath
