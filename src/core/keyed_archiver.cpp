/*
 * Builds JSON text from keyed values and moves it to and from files, encrypted if there is a key.
 * The encoder stores each value as finished JSON, and Json() only joins them. Reading undoes the
 * steps of Archive in reverse: decrypt, remove the byte order mark, then parse.
 */
#include "core/keyed_archiver.h"

#include <filesystem>

#include "core/rc4.h"
#include "engine/base/utf8.h"
#include "engine/io/files.h"

namespace {

constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";

}  // namespace

void VLEncoder::Encode(std::string_view value, std::string_view key) {
    if (!value.empty()) Set(key, Quoted(value));
}

// `json` must already be valid JSON, since Json() inserts it as it is. The linear search keeps the
// fields in the order in which they were first set.
void VLEncoder::Set(std::string_view key, std::string json) {
    for (auto& [known, value] : _encodeDic) {
        if (known != key) continue;
        value = std::move(json);
        return;
    }
    _encodeDic.emplace_back(key, std::move(json));
}

std::string VLEncoder::Json() const {
    std::string json;
    for (const auto& [key, value] : _encodeDic) json += (json.empty() ? "" : ",") + Quoted(key) + ":" + value;
    return "{" + json + "}";
}

// The file format is plain ASCII.
std::string VLEncoder::Quoted(std::string_view text) {
    // The two strings correspond by position: the line feed is at index 4 in Named, and index 4 in
    // Names is "n".
    constexpr std::string_view Named = "\"\\\b\f\n\r\t", Names = "\"\\bfnrt";
    std::string json = "\"";
    for (size_t at = 0; at < text.size();) {
        const uint32_t codePoint = NextChar(text, at);
        // The range check must precede the cast: cut down to a char, U+010A would pass for a line
        // feed.
        if (const size_t named = codePoint < 0x80 ? Named.find(char(codePoint)) : Named.npos; named != Named.npos) {
            json += {'\\', Names[named]};
        } else if (codePoint >= 0x20 && codePoint <= 0x7E) {
            json += char(codePoint);
        } else if (codePoint < 0x10000) {
            json += fmt::format("\\u{:04X}", codePoint);
        } else {
            // Surrogate pair. 0xD7C0 is 0xD800 less the 0x40 that subtracting 0x10000 would take
            // off, so U+1F600 becomes D83D DE00.
            json += fmt::format("\\u{:04X}\\u{:04X}", 0xD7C0 + (codePoint >> 10), 0xDC00 | (codePoint & 0x3FF));
        }
    }
    return json + '"';
}

std::string VLEncoder::RealToJson(std::string text, bool needsFraction) {
    // `text` must not be empty. A finite number ends in a digit.
    if (!std::isdigit(text.back())) return "null";  // NaN or infinity would make the whole file unreadable
    return needsFraction && text.find_first_of(".E") == text.npos ? text + ".0" : text;
}

std::string VLKeyedArchiver::Archive(std::string json, std::string_view secretKey) {
    // Only files without a key get the mark, and UnarchiveJsonWithFile removes it under the same
    // condition.
    if (secretKey.empty()) json.insert(0, ByteOrderMark);
    VLEncryptRC4::Encrypt(json, secretKey);
    return json;
}

bool VLKeyedArchiver::ArchiveJsonToFile(std::string json, const std::string& file, std::string_view secretKey) {
    if (json.empty() || file.empty()) return false;
    std::error_code ignored;
    // The path is made absolute first, because a bare file name has no parent path to test. A
    // missing folder isn't created; the write fails with a warning.
    const bool hasFolder =
        std::filesystem::is_directory(std::filesystem::absolute(file, ignored).parent_path(), ignored);
    std::string error = "there is no such folder";
    if (hasFolder && WriteFile(file, Archive(std::move(json), secretKey), &error)) return true;
    LogWarning("{} could not be written: {}", file, error);
    return false;
}

std::string VLKeyedArchiver::UnarchiveJsonWithFile(const std::string& file, std::string_view secretKey) {
    std::string text = ReadFile(file).value_or("");
    VLEncryptRC4::Decrypt(text, secretKey);
    if (secretKey.empty() && text.starts_with(ByteOrderMark)) text.erase(0, ByteOrderMark.size());
    return text;
}

Value VLKeyedArchiver::UnarchiveJsonDataWithFile(const std::string& file, std::string_view secretKey) {
    const std::string text = UnarchiveJsonWithFile(file, secretKey);
    // A missing file arrives here as empty text and gives null without a warning, unlike a damaged
    // one.
    if (text.empty()) return {};
    std::string error;
    Value json = ParseJson(text, &error);
    if (!error.empty()) LogWarning("{} is damaged and counts as missing: {}", file, error);
    return json;
}
