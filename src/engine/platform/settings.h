// Single values that outlast a run, by key. They are in the file once flushed.
#pragma once
#include <string>
#include <string_view>

#include "engine/data/value.h"

class Settings {
public:
    // Reads the file. Without one, or with a damaged one, there are no values yet.
    void Open(std::string path);
    void Read(std::string_view text, std::string_view from);

    // Answers `otherwise` for a missing key and for a value of another kind.
    int Int(std::string_view key, int otherwise = 0) const { return _values[key].Int(otherwise); }
    float Float(std::string_view key, float otherwise = 0) const { return float(_values[key].Real(otherwise)); }
    std::string Text(std::string_view key, std::string otherwise = "") const;
    bool Has(std::string_view key) const { return _values.Has(key); }
    void Set(std::string_view key, Value value) { _values.Set(key, std::move(value)); }
    void Delete(std::string_view key);
    bool Flush();  // answers whether it is in the file now

private:
    std::string _path;
    Value _values = Value::Map();
};

Settings& StoredSettings();
// Keys, ids and addresses of services, such as "time.url1", from the asset "Config/Services.json". Never flushed.
Settings& ServiceSettings();
