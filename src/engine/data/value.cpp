#include "engine/data/value.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

namespace {

using Json = nlohmann::ordered_json;

const Value NullValue;

// Builds the Value while parsing: twice as fast as going through the library's own tree, and duplicate keys are kept.
class Builder : public nlohmann::json_sax<Json> {
public:
    Value root;
    size_t errorOffset = 0;
    std::string error;

    bool null() override { return Put({}); }
    bool boolean(bool value) override { return Put(value); }
    bool number_integer(int64_t value) override { return Put(value); }
    bool number_unsigned(uint64_t value) override {
        return value <= uint64_t(std::numeric_limits<int64_t>::max()) ? Put(int64_t(value)) : Put(double(value));
    }
    bool number_float(double value, const std::string&) override { return Put(value); }
    bool string(std::string& value) override { return Put(std::move(value)); }
    bool binary(Json::binary_t&) override { return false; }
    bool start_object(size_t) override { return Open(Value::Map()); }
    bool key(std::string& key) override {
        _key = std::move(key);
        return true;
    }
    bool end_object() override { return Close(); }
    bool start_array(size_t) override { return Open(Value::List()); }
    bool end_array() override { return Close(); }
    bool parse_error(size_t offset, const std::string&, const nlohmann::detail::exception& reason) override {
        errorOffset = offset;
        error = reason.what();
        return false;
    }

private:
    bool Open(Value&& value) {
        if (_open.size() == 500) {  // deeper nesting would overflow the stack in recursive code
            error = "syntax error: nested too deeply";
            return false;
        }
        _open.push_back(&Insert(std::move(value)));
        return true;
    }
    bool Close() {
        _open.pop_back();
        return true;
    }
    bool Put(Value&& value) {
        Insert(std::move(value));
        return true;
    }
    Value& Insert(Value&& value) {
        if (_open.empty()) return root = std::move(value);
        Value& parent = *_open.back();
        return parent.IsMap() ? parent.Append(std::move(_key), std::move(value)) : parent.Add(std::move(value));
    }
    std::vector<Value*> _open;  // each is its parent's last child, and the parent doesn't grow while it is open
    std::string _key;
};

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
    static const std::string empty;
    const std::string* value = std::get_if<std::string>(&_data);
    return value ? *value : empty;
}

const Value::List& Value::Items() const {
    static const List empty;
    const List* value = std::get_if<List>(&_data);
    return value ? *value : empty;
}

const Value::Map& Value::Members() const {
    static const Map empty;
    const Map* value = std::get_if<Map>(&_data);
    return value ? *value : empty;
}

const Value* Value::Find(std::string_view key) const {
    for (const Member& member : Members()) {
        if (member.key == key) return &member.value;
    }
    return nullptr;
}

const Value& Value::operator[](std::string_view key) const {
    const Value* found = Find(key);
    return found ? *found : NullValue;
}

const Value& Value::operator[](size_t index) const {
    const List& items = Items();
    return index < items.size() ? items[index] : NullValue;
}

size_t Value::Size() const {
    return IsMap() ? Members().size() : Items().size();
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

Value& Value::Append(std::string&& key, Value&& value) {
    if (!IsMap()) _data = Map();
    return std::get<Map>(_data).emplace_back(std::move(key), std::move(value)).value;
}

Value& Value::Add(Value&& value) {
    if (!IsList()) _data = List();
    return std::get<List>(_data).emplace_back(std::move(value));
}

bool Value::operator==(const Value& other) const {
    return _data == other._data;
}

Value ParseJson(std::string_view text, std::string* error) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    Builder builder;
    if (Json::sax_parse(text, &builder, Json::input_format_t::json, true, true)) return std::move(builder.root);
    if (error) {
        const size_t end = std::min(text.size(), builder.errorOffset ? builder.errorOffset - 1 : 0);
        const auto line = 1 + std::count(text.begin(), text.begin() + std::ptrdiff_t(end), '\n');
        const size_t start = builder.error.find("syntax error");
        *error = "line " + std::to_string(line) + ": " + builder.error.substr(start == std::string::npos ? 0 : start);
    }
    return {};
}

std::string PrintJson(const Value& value, int indent) {
    return ToJson(value).dump(indent, ' ', false, Json::error_handler_t::replace);
}
