#include "core/keyed_archiver.h"

#include <fmt/core.h>

#include <cmath>
#include <limits>

#include "core/rc4.h"
#include "core/vl_string.h"
#include "engine/base/log.h"
#include "engine/platform/files.h"

namespace {

constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";

std::optional<int64_t> ReadInteger(const Value& value) {
    if (value.IsText()) return VLString::ParseInteger(value.Text());
    if (value.IsInteger()) return value.Integer();
    const double nearest = std::nearbyint(value.Real(NAN));  // halves to even
    if (!(std::abs(nearest) < 0x1p63)) return {};
    return int64_t(nearest);
}

std::optional<double> ReadReal(const Value& value) {
    if (value.IsText()) return VLString::ParseReal(value.Text());
    if (!value.IsNumber()) return {};
    return value.Real();
}

// Old versions wrote nothing but ASCII, and their readers are kept happy.
std::string EscapeAll(std::string_view json) {
    std::string text;
    for (size_t i = 0; i < json.size();) {
        const auto first = uint8_t(json[i]);
        if (first < 0x80) {
            text += json[i++];
            continue;
        }
        const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
        uint32_t code = first & (0x3F >> more);
        for (int k = 0; k < more; k++) code = code << 6 | (uint8_t(json[++i]) & 0x3F);
        ++i;
        if (code >= 0x10000) {
            text += fmt::format("\\u{:04X}", 0xD7C0 + (code >> 10));
            code = 0xDC00 | (code & 0x3FF);
        }
        text += fmt::format("\\u{:04X}", code);
    }
    return text;
}

}  // namespace

void VLEncoder::Encode(const Value& value, std::string_view key) {
    if (!value.IsText() || !value.Text().empty()) _values.Set(key, value);
}

Value VLEncoder::Shortest(float value) {  // 3 and 0.1, where a double is 3.0 and 0.10000000149
    if (value == std::nearbyint(value) && std::abs(value) < 1e7f) return int64_t(value);
    return VLString::DoubleValue(fmt::format("{}", value));
}

bool VLDecoder::Decode(std::string_view key, bool otherwise) const {
    const Value& value = _values[key];
    if (value.IsText()) return VLString::BoolValue(value.Text());
    return value.IsNumber() ? ReadInteger(value).value_or(otherwise) != 0 : value.Bool(otherwise);
}
int VLDecoder::Decode(std::string_view key, int otherwise) const {
    const int64_t value = Decode(key, int64_t(otherwise));
    return value == int(value) ? int(value) : otherwise;
}
int64_t VLDecoder::Decode(std::string_view key, int64_t otherwise) const {
    return ReadInteger(_values[key]).value_or(otherwise);
}
float VLDecoder::Decode(std::string_view key, float otherwise) const {
    const double value = Decode(key, double(otherwise));
    return std::abs(value) <= std::numeric_limits<float>::max() ? float(value) : otherwise;
}
double VLDecoder::Decode(std::string_view key, double otherwise) const {
    return ReadReal(_values[key]).value_or(otherwise);
}
std::string VLDecoder::Decode(std::string_view key, const char* otherwise) const {
    return _values[key].IsText() ? _values[key].Text() : otherwise;
}

std::string VLKeyedArchiver::Archive(const Value& json, std::string_view secretKey) {
    std::string text = EscapeAll(PrintJson(json));
    if (secretKey.empty()) {
        text.insert(0, ByteOrderMark);
    } else {
        VLEncryptRC4(text, secretKey);
    }
    return text;
}

bool VLKeyedArchiver::ArchiveJsonToFile(const Value& json, const std::string& file, std::string_view secretKey) {
    if (json.IsNone() || file.empty()) return false;
    std::string error;
    if (WriteFile(file, Archive(json, secretKey), &error)) return true;
    LogWarning("{} could not be written: {}", file, error);
    return false;
}

Value VLKeyedArchiver::UnarchiveJsonWithFile(const std::string& file, std::string_view secretKey) {
    std::optional<std::string> text = ReadFile(file);
    if (!text) return {};
    VLEncryptRC4(*text, secretKey);
    std::string error;
    Value json = ParseJson(*text, &error);
    if (!error.empty()) LogWarning("{} is damaged and counts as missing: {}", file, error);
    return json;
}
