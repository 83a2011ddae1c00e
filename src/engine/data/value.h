// A piece of data as JSON knows it. Maps keep the order of their file. Reading what isn't there gives none, never a
// crash.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class Value {
public:
    struct Member;
    using List = std::vector<Value>;
    using Map = std::vector<Member>;

    Value() = default;
    Value(bool value) : _data(value) {}
    Value(int value) : _data(int64_t(value)) {}
    Value(int64_t value) : _data(value) {}
    Value(double value) : _data(value) {}
    Value(std::string value) : _data(std::move(value)) {}
    Value(std::string_view value) : _data(std::string(value)) {}
    Value(const char* value) : _data(std::string(value)) {}
    Value(List value) : _data(std::move(value)) {}
    Value(Map value) : _data(std::move(value)) {}

    bool IsNull() const { return _data.index() == 0; }
    bool IsBool() const { return std::holds_alternative<bool>(_data); }
    bool IsNumber() const { return IsInteger() || std::holds_alternative<double>(_data); }
    bool IsInteger() const { return std::holds_alternative<int64_t>(_data); }
    bool IsText() const { return std::holds_alternative<std::string>(_data); }
    bool IsList() const { return std::holds_alternative<List>(_data); }
    bool IsMap() const { return std::holds_alternative<Map>(_data); }

    // Another kind gives the default; numbers turn into each other.
    bool Bool(bool otherwise = false) const;
    int64_t Integer(int64_t otherwise = 0) const;
    int Int(int otherwise = 0) const;  // one that doesn't fit gives the default too
    double Real(double otherwise = 0) const;
    const std::string& Text() const;  // "" for another kind
    const List& Items() const;        // empty for another kind
    const Map& Members() const;       // empty for another kind

    const Value& operator[](std::string_view key) const;
    const Value& operator[](size_t place) const;
    size_t Size() const;                            // of a list or map
    const Value* Find(std::string_view key) const;  // none when a map lacks it
    bool Has(std::string_view key) const { return Find(key) != nullptr; }

    void Set(std::string_view key, Value value);  // turns anything but a map into one; keeps the place of a known key
    Value& Append(std::string&& key, Value&& value);  // the same without a look whether the key is known
    Value& Add(Value&& value);                        // turns anything but a list into one
    bool operator==(const Value&) const;

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, List, Map> _data;
};

struct Value::Member {
    std::string key;
    Value value;
    bool operator==(const Member&) const = default;
};

// Reads JSON, with // and /* */ comments. On a mistake the answer is none and `error` says line and reason.
Value ParseJson(std::string_view text, std::string* error = nullptr);
std::string PrintJson(const Value& value, int indent = -1);  // -1: all in one line, without blanks
