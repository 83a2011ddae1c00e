// Base classes of configuration tables. A file such as "Config/Shop.json" maps keys to rows; get a table from
// ConfigMgr. To add one, write a row struct with the file's field names and a ConfigTable subclass whose .cpp includes
// config_rows.h.
#pragma once
#include <string>
#include <string_view>

#include "engine/base/ordered_map.h"

class Value;

class ConfigBase {
public:
    virtual ~ConfigBase() = default;
    virtual std::string GetName() const = 0;
    virtual std::string GetFilePath() const { return "Config/" + GetName() + ".json"; }
    // Logs an error and returns false if the file is missing or invalid. Rows before the first invalid one are kept.
    bool LoadFile();
    bool ParseText(std::string_view text);

protected:
    virtual std::string Parse(const Value& table) = 0;  // returns the error, or ""
};

template <class Key, class Row>
class ConfigTable : public ConfigBase {
public:
    // Null if the table has no such row.
    const Row* Find(const Key& key) const { return _rows.Find(key); }
    const OrderedMap<Key, Row>& Rows() const { return _rows; }  // in the order of the file

protected:
    std::string Parse(const Value& table) override;

private:
    OrderedMap<Key, Row> _rows;
};
