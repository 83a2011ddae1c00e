#include "engine/platform/settings.h"

#include "engine/base/log.h"
#include "engine/io/files.h"

void Settings::Open(std::string path) {
    _path = std::move(path);
    _values = Value::Map();
    if (const auto text = ReadFile(_path)) Read(*text, _path);
}

void Settings::Read(std::string_view text, std::string_view from) {
    std::string error;
    Value values = ParseJson(text, &error);
    if (values.IsMap()) {
        _values = std::move(values);
    } else {
        LogWarning("the settings in {} are damaged and start anew: {}", from, error);
    }
}

std::string Settings::Text(std::string_view key, std::string otherwise) const {
    const Value& value = _values[key];
    return value.IsText() ? value.Text() : otherwise;
}

void Settings::Delete(std::string_view key) {
    Value::Map left;
    for (const auto& member : _values.Members()) {
        if (member.key != key) left.push_back(member);
    }
    _values = std::move(left);
}

bool Settings::Flush() {
    std::string error;
    if (_path.empty() || WriteFile(_path, PrintJson(_values, 1), &error)) return !_path.empty();
    LogError("the settings could not be written to {}: {}", _path, error);
    return false;
}

Settings& StoredSettings() {
    static Settings settings;
    return settings;
}

Settings& ServiceSettings() {
    static Settings settings = [] {
        constexpr const char* Key = "Config/Services.json";
        Settings read;
        if (const auto text = ReadAsset(Key)) {
            read.Read(*text, Key);
        } else {
            LogError("the asset {} is missing", Key);
        }
        return read;
    }();
    return settings;
}
