// Reads numbers as people write them: blanks around them, a sign before or after, parentheses for a negative one,
// thousands separators, a decimal point, an exponent, the currency sign. "12.0" is a whole number, "12.5" is none.
#pragma once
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

std::string ToThousandth(int64_t number);  // "1 234 567"; negative numbers stay as they are

}  // namespace VLString

namespace VLMath {

// Alike but for a millionth of the larger one. Only 0 is nearly equal to 0.
bool NearlyEqual(double a, double b);

}  // namespace VLMath
