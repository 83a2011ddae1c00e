// Definition of ConfigTable::Parse. Include it only in the table's .cpp file.
#pragma once
#include "core/vl_string.h"
#include "engine/base/log.h"
#include "engine/data/records.h"
#include "foundation/tables/config_base.h"

template <class Key, class Row>
std::string ConfigTable<Key, Row>::Parse(const Value& table) {
    _rows.clear();
    for (const auto& [name, value] : table.Members()) {
        Row row;
        const std::string wrong = ReadRecord(value, row);
        if (!wrong.empty()) return fmt::format("row {} has a field of another type: {}", name, wrong);
        Key key;
        if constexpr (std::is_same_v<Key, std::string>) {
            key = name;
        } else {
            key = Key(VLString::IntValue(name));
        }
        if (!_rows.insert({key, std::move(row)}).second) return fmt::format("row {} comes twice", name);
    }
    return "";
}
