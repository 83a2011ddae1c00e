#include "core/vl_json.h"

#include <cmath>
#include <limits>

#include "core/vl_string.h"

namespace Json {

template <>
std::optional<int64_t> TryGet(const Value& value) {
    if (value.IsText()) return VLString::ParseInteger(value.Text());
    if (value.IsInteger()) return value.Integer();
    const double nearest = std::nearbyint(value.Real(NAN));  // halves to even
    if (!(std::abs(nearest) < 0x1p63)) return {};
    return int64_t(nearest);
}

template <>
std::optional<int> TryGet(const Value& value) {
    const std::optional<int64_t> number = TryGet<int64_t>(value);
    if (!number || *number != int(*number)) return {};
    return int(*number);
}

template <>
std::optional<double> TryGet(const Value& value) {
    if (value.IsText()) return VLString::ParseReal(value.Text());
    if (!value.IsNumber()) return {};
    return value.Real();
}

template <>
std::optional<float> TryGet(const Value& value) {
    const std::optional<double> number = TryGet<double>(value);
    if (!number || !(std::abs(*number) <= std::numeric_limits<float>::max())) return {};
    return float(*number);
}

template <>
std::optional<bool> TryGet(const Value& value) {
    if (value.IsBool()) return value.Bool();
    if (value.IsText()) return VLString::BoolValue(value.Text());
    const std::optional<int> number = TryGet<int>(value);
    if (!number) return {};
    return *number != 0;
}

template <>
std::optional<std::string> TryGet(const Value& value) {
    if (!value.IsText()) return {};
    return value.Text();
}

}  // namespace Json
