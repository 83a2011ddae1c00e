// The tables that tune the game: "Config/Shop.json" is an object of keys to rows. Ask ConfigMgr (config_mgr.h) for one.
// A table is a row struct with the file's field names and a small class over ConfigTable; its .cpp includes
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
    // What is wrong in a file is logged, and the rest of it is used. False when there is nothing to use.
    bool LoadFile();
    bool ParseText(std::string_view text);

protected:
    virtual void Parse(const Value& table) = 0;
};

template <class Key, class Row>
class ConfigTable : public ConfigBase {
public:
    // None when the table has no such row.
    const Row* Find(const Key& key) const { return _rows.Find(key); }
    const OrderedMap<Key, Row>& Rows() const { return _rows; }  // in the order of the file

protected:
    void Parse(const Value& table) override;

private:
    OrderedMap<Key, Row> _rows;
};
