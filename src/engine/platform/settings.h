// Persistent key-value settings in a JSON file. Changes are written only by Flush.
#pragma once
#include <string>
#include <string_view>

#include "engine/data/value.h"

class Settings {
public:
    // Reads the file. If it is missing or damaged, the settings are empty.
    void Open(std::string path);
    void Read(std::string_view text, std::string_view from);

    // Return `otherwise` if the key is missing or has another type.
    int Int(std::string_view key, int otherwise = 0) const { return _values[key].Int(otherwise); }
    float Float(std::string_view key, float otherwise = 0) const { return float(_values[key].Real(otherwise)); }
    std::string Text(std::string_view key, std::string otherwise = "") const;
    bool Has(std::string_view key) const { return _values.Has(key); }
    void Set(std::string_view key, Value value) { _values.Set(key, std::move(value)); }
    void Delete(std::string_view key);
    bool Flush();  // returns whether the file was written

private:
    std::string _path;
    Value _values = Value::Map();
};

Settings& StoredSettings();
// Keys, ids and URLs of services, such as "time.url1", from the asset "Config/Services.json". Never flushed.
Settings& ServiceSettings();
