// A JSON value, with parsing and printing. Maps keep their key order. A missing key or index yields a null value.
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
    Value(bool value);
    Value(int value);
    Value(int64_t value);
    Value(double value);
    Value(std::string value);
    Value(std::string_view value);
    Value(const char* value);
    Value(List value);
    Value(Map value);

    bool IsNull() const { return _data.index() == 0; }
    bool IsBool() const { return std::holds_alternative<bool>(_data); }
    bool IsNumber() const { return IsInteger() || std::holds_alternative<double>(_data); }
    bool IsInteger() const { return std::holds_alternative<int64_t>(_data); }
    bool IsText() const { return std::holds_alternative<std::string>(_data); }
    bool IsList() const { return std::holds_alternative<List>(_data); }
    bool IsMap() const { return std::holds_alternative<Map>(_data); }

    // Return `otherwise` for another type; integers and reals convert to each other.
    bool Bool(bool otherwise = false) const;
    int64_t Integer(int64_t otherwise = 0) const;
    int Int(int otherwise = 0) const;  // also returns `otherwise` on overflow
    double Real(double otherwise = 0) const;
    const std::string& Text() const;  // "" for another type
    const List& Items() const;        // empty for another type
    const Map& Members() const;       // empty for another type

    const Value& operator[](std::string_view key) const;
    const Value& operator[](size_t index) const;
    size_t Size() const;                            // of a list or map
    const Value* Find(std::string_view key) const;  // null if the key is missing
    bool Has(std::string_view key) const { return Find(key) != nullptr; }

    void Set(std::string_view key, Value value);      // converts a non-map to a map; an existing key keeps its position
    Value& Append(std::string&& key, Value&& value);  // like Set, without checking for a duplicate key
    Value& Add(Value&& value);                        // converts a non-list to a list
    bool operator==(const Value&) const;

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, List, Map> _data;
};

struct Value::Member {
    std::string key;
    Value value;
    bool operator==(const Member&) const = default;
};

// Here, because they need the complete Member.
inline Value::Value(bool value) : _data(value) {}
inline Value::Value(int value) : _data(int64_t(value)) {}
inline Value::Value(int64_t value) : _data(value) {}
inline Value::Value(double value) : _data(value) {}
inline Value::Value(std::string value) : _data(std::move(value)) {}
inline Value::Value(std::string_view value) : _data(std::string(value)) {}
inline Value::Value(const char* value) : _data(std::string(value)) {}
inline Value::Value(List value) : _data(std::move(value)) {}
inline Value::Value(Map value) : _data(std::move(value)) {}

// Accepts // and /* */ comments. On a syntax error returns a null value and puts the line and reason in `error`.
Value ParseJson(std::string_view text, std::string* error = nullptr);
std::string PrintJson(const Value& value, int indent = -1);  // -1: compact, on one line
