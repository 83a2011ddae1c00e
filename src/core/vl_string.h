// Reads numbers as people write them: blanks around them, a sign before or after, parentheses for a negative one,
// thousands separators, a decimal point, an exponent, the currency sign. "12.0" is a whole number, "12.5" is none.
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

// The default for a text that is empty, isn't a number or doesn't fit.
int IntValue(std::string_view text, int otherwise = 0);
int64_t Int64Value(std::string_view text, int64_t otherwise = 0);
float FloatValue(std::string_view text, float otherwise = 0);
double DoubleValue(std::string_view text, double otherwise = 0);
bool BoolValue(std::string_view text);            // "true" in any letter case, or "1"
std::vector<int> IntList(std::string_view text);  // "1,50,3"; a piece that is no number counts 0

// "true", "12", "0.25", "5E-05": as few digits as read back the same, and a large or small number with an exponent.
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

// Alike but for a millionth of the larger one. Only 0 is nearly equal to 0.
bool NearlyEqual(double a, double b);

}  // namespace VLMath
