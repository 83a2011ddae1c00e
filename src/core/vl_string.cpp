#include "core/vl_string.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <limits>
#include <string>

namespace {

constexpr std::string_view Currency = "\u00a4";

bool IsBlank(char c) {
    return c == ' ' || (c >= '\t' && c <= '\r');
}
bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

struct Number {
    bool negative = false;
    std::string digits;  // without point and separators
    int exponent = 0;    // the value is digits * 10^exponent
};

class Reader {
public:
    explicit Reader(std::string_view text) : _rest(text) {}

    std::optional<Number> Read() {
        Affixes(true);
        if (!Digits()) return {};
        Exponent();
        Affixes(false);
        if (!_rest.empty() || _open) return {};
        return std::move(_number);
    }

private:
    bool Take(std::string_view word) {
        if (!_rest.starts_with(word)) return false;
        _rest.remove_prefix(word.size());
        return true;
    }
    // Consumes spaces, sign, parenthesis and currency sign before or after the digits.
    void Affixes(bool before) {
        while (!_rest.empty()) {
            if (IsBlank(_rest.front()) && !(before && _signed)) {
                _rest.remove_prefix(1);
            } else if (!_signed && Take("-")) {
                _signed = _number.negative = true;
            } else if (!_signed && Take("+")) {
                _signed = true;
            } else if (before && !_signed && Take("(")) {
                _signed = _number.negative = _open = true;
            } else if (!before && _open && Take(")")) {
                _open = false;
            } else if (!_hasCurrency && Take(Currency)) {
                _hasCurrency = true;
            } else {
                break;
            }
        }
    }
    bool Digits() {
        bool point = false, any = false;
        for (; !_rest.empty(); _rest.remove_prefix(1)) {
            const char c = _rest.front();
            if (IsDigit(c)) {
                any = true;
                _number.digits += c;
                _number.exponent -= point;
            } else if (c == '.' && !point) {
                point = true;
            } else if (c != ',' || point || !any) {
                break;
            }
        }
        return any;
    }
    void Exponent() {
        if (_rest.empty() || (_rest[0] | 32) != 'e') return;
        const size_t start = _rest.size() > 1 && (_rest[1] == '+' || _rest[1] == '-') ? 2 : 1;
        size_t end = start;
        int value = 0;
        for (; end < _rest.size() && IsDigit(_rest[end]); end++) value = std::min(value * 10 + _rest[end] - '0', 99999);
        if (end == start) return;
        _number.exponent += _rest[1] == '-' ? -value : value;
        _rest.remove_prefix(end);
    }

    std::string_view _rest;
    Number _number;
    bool _signed = false, _open = false, _hasCurrency = false;
};

std::optional<int64_t> ToInteger(const std::string& text) {
    int64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return value;
}

template <class Real>
std::string General(Real value, int maxDigits) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    char text[64];
    std::string scientific(text, std::to_chars(text, std::end(text), value, std::chars_format::scientific).ptr);
    const size_t e = scientific.find('e');
    const int exponent = std::stoi(scientific.substr(e + 1));
    if (exponent <= -5 || exponent >= maxDigits) return scientific.replace(e, 1, "E");
    return {text, std::to_chars(text, std::end(text), value, std::chars_format::fixed).ptr};
}

}  // namespace

std::optional<int64_t> VLString::ParseInteger(std::string_view text) {
    auto number = Reader(text).Read();
    if (!number) return {};
    std::string& digits = number->digits;
    digits.erase(0, std::min(digits.find_first_not_of('0'), digits.size()));
    for (; number->exponent < 0 && !digits.empty(); number->exponent++) {
        if (digits.back() != '0') return {};
        digits.pop_back();
    }
    if (digits.empty()) return 0;
    if (number->exponent > 18) return {};
    digits.append(size_t(number->exponent), '0');
    return ToInteger((number->negative ? "-" : "") + digits);
}

std::optional<double> VLString::ParseReal(std::string_view text) {
    const auto number = Reader(text).Read();
    if (!number) return {};
    const std::string plain = (number->negative ? "-" : "") + number->digits + "e" + std::to_string(number->exponent);
    const double value = std::strtod(plain.c_str(), nullptr);  // not every library has std::from_chars for reals
    if (std::isinf(value)) return {};
    return value;
}

int VLString::IntValue(std::string_view text, int otherwise) {
    const int64_t value = Int64Value(text, otherwise);
    return value == int(value) ? int(value) : otherwise;
}

int64_t VLString::Int64Value(std::string_view text, int64_t otherwise) {
    return ParseInteger(text).value_or(otherwise);
}

float VLString::FloatValue(std::string_view text, float otherwise) {
    const auto value = ParseReal(text);
    return value && std::abs(*value) <= std::numeric_limits<float>::max() ? float(*value) : otherwise;
}

double VLString::DoubleValue(std::string_view text, double otherwise) {
    return ParseReal(text).value_or(otherwise);
}

bool VLString::BoolValue(std::string_view text) {
    constexpr std::string_view True = "true";
    return text == "1" || std::ranges::equal(text, True, {}, [](char c) { return char(c | 32); });
}

std::vector<int> VLString::IntList(std::string_view text) {
    std::vector<int> numbers;
    for (size_t end = 0; end != text.npos; text.remove_prefix(end + 1)) {
        end = text.find(',');
        numbers.push_back(IntValue(text.substr(0, end)));
        if (end == text.npos) break;
    }
    return numbers;
}

std::string VLString::ToString(bool value) {
    return value ? "true" : "false";
}
std::string VLString::ToString(float value) {
    return General(value, 7);
}
std::string VLString::ToString(double value) {
    return General(value, 15);
}

std::string MyInteger::ToThousandth(int64_t number) {
    std::string text = std::to_string(number);
    if (number < 0) return text;
    for (size_t end = text.size(); end > 3;) text.insert(end -= 3, " ");
    return text;
}

bool VLMath::NearlyEqual(double a, double b) {
    constexpr double Smallest = 8 * double(std::numeric_limits<float>::denorm_min());
    return std::abs(a - b) < std::max(1e-6 * std::max(std::abs(a), std::abs(b)), Smallest);
}
