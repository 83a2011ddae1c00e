#include "engine/data/value.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

namespace {

using Json = nlohmann::ordered_json;

const Value None;

Value FromJson(Json& json) {
    switch (json.type()) {
        case Json::value_t::boolean:
            return json.get<bool>();
        case Json::value_t::number_integer:
            return json.get<int64_t>();
        case Json::value_t::number_unsigned: {
            const uint64_t number = json.get<uint64_t>();
            if (number <= uint64_t(std::numeric_limits<int64_t>::max())) return int64_t(number);
            return double(number);
        }
        case Json::value_t::number_float:
            return json.get<double>();
        case Json::value_t::string:
            return std::move(json.get_ref<std::string&>());
        case Json::value_t::array: {
            Value::List list;
            list.reserve(json.size());
            for (Json& item : json) list.push_back(FromJson(item));
            return list;
        }
        case Json::value_t::object: {
            Value::Map map;
            map.reserve(json.size());
            for (auto& [key, item] : json.get_ref<Json::object_t&>()) map.push_back({key, FromJson(item)});
            return map;
        }
        default:
            return {};
    }
}

Json ToJson(const Value& value) {
    if (value.IsBool()) return value.Bool();
    if (value.IsInteger()) return value.Integer();
    if (value.IsNumber()) return value.Real();
    if (value.IsText()) return value.Text();
    if (value.IsList()) {
        Json list = Json::array();
        for (const Value& item : value.Items()) list.push_back(ToJson(item));
        return list;
    }
    if (value.IsMap()) {
        Json map = Json::object();
        auto& members = map.get_ref<Json::object_t&>();
        for (const auto& [key, item] : value.Members()) members.emplace_back(key, ToJson(item));
        return map;
    }
    return nullptr;
}

}  // namespace

bool Value::Bool(bool otherwise) const {
    const bool* value = std::get_if<bool>(&_data);
    return value ? *value : otherwise;
}

int64_t Value::Integer(int64_t otherwise) const {
    if (const int64_t* value = std::get_if<int64_t>(&_data)) return *value;
    const double* value = std::get_if<double>(&_data);
    return value && std::abs(*value) < 9e18 ? int64_t(*value) : otherwise;
}

int Value::Int(int otherwise) const {
    const int64_t value = Integer(otherwise);
    return value == int(value) ? int(value) : otherwise;
}

double Value::Real(double otherwise) const {
    if (const double* value = std::get_if<double>(&_data)) return *value;
    const int64_t* value = std::get_if<int64_t>(&_data);
    return value ? double(*value) : otherwise;
}

const std::string& Value::Text() const {
    static const std::string nothing;
    const std::string* value = std::get_if<std::string>(&_data);
    return value ? *value : nothing;
}

const Value::List& Value::Items() const {
    static const List nothing;
    const List* value = std::get_if<List>(&_data);
    return value ? *value : nothing;
}

const Value::Map& Value::Members() const {
    static const Map nothing;
    const Map* value = std::get_if<Map>(&_data);
    return value ? *value : nothing;
}

const Value& Value::operator[](std::string_view key) const {
    const Map& members = Members();
    const auto found = std::find_if(members.begin(), members.end(), [&](const Member& m) { return m.key == key; });
    return found == members.end() ? None : found->value;
}

const Value& Value::operator[](size_t place) const {
    const List& items = Items();
    return place < items.size() ? items[place] : None;
}

size_t Value::Size() const {
    return IsMap() ? Members().size() : Items().size();
}

bool Value::Has(std::string_view key) const {
    return std::ranges::any_of(Members(), [&](const Member& member) { return member.key == key; });
}

void Value::Set(std::string_view key, Value value) {
    if (!IsMap()) _data = Map();
    Map& members = std::get<Map>(_data);
    const auto known = std::find_if(members.begin(), members.end(), [&](const Member& m) { return m.key == key; });
    if (known == members.end()) {
        members.push_back({std::string(key), std::move(value)});
    } else {
        known->value = std::move(value);
    }
}

void Value::Add(Value value) {
    if (!IsList()) _data = List();
    std::get<List>(_data).push_back(std::move(value));
}

bool Value::operator==(const Value& other) const {
    return _data == other._data;
}

Value ParseJson(std::string_view text, std::string* error) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    try {
        Json json = Json::parse(text, nullptr, true, true);
        return FromJson(json);
    } catch (const Json::parse_error& mistake) {
        if (error) {
            const size_t end = std::min(text.size(), mistake.byte ? mistake.byte - 1 : 0);
            const auto line = 1 + std::count(text.begin(), text.begin() + std::ptrdiff_t(end), '\n');
            const std::string reason = mistake.what();
            const size_t start = reason.find("syntax error");
            *error = "line " + std::to_string(line) + ": " + reason.substr(start == std::string::npos ? 0 : start);
        }
        return {};
    }
}

std::string PrintJson(const Value& value, int indent) {
    return ToJson(value).dump(indent, ' ', false, Json::error_handler_t::replace);
}
