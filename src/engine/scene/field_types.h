// Parsers for the field types of templates: points, sizes, insets, colours, enums and references to other nodes.
#pragma once
#include <string_view>

#include "engine/data/value.h"
#include "engine/scene/layout.h"

template <class T>
inline constexpr bool IsRef = false;
template <class T>
inline constexpr bool IsRef<Ref<T>> = true;

bool ReadValue(const Value& from, Point& to);   // [x, y], or one number for both
bool ReadValue(const Value& from, Size& to);    // the same
bool ReadValue(const Value& from, Insets& to);  // a number, or [left, top, right, bottom]
bool ReadValue(const Value& from, Color& to);   // "#rrggbbaa"
bool ReadValue(const Value& from, Align& to);

// For an enum with a function NamesOf(E) that lists its names in order.
template <class E>
requires requires(E e) {
    NamesOf(e)[0];
}
bool ReadValue(const Value& from, E& to) {
    const auto names = NamesOf(E{});
    for (size_t i = 0; i < names.size(); i++) {
        if (from.IsText() && names[i] == from.Text()) {
            to = static_cast<E>(i);
            return true;
        }
    }
    return false;
}

// Resolves a template's path relative to `node`; ".." is the parent.
Ref<Node> FindFrom(Node& node, std::string_view path);
// While it exists, references in the fields being read are resolved relative to `node`.
class TemplateScope {
public:
    explicit TemplateScope(Node& node) : _outer(Current) { Current = &node; }
    ~TemplateScope() { Current = _outer; }
    static Ref<Node> Find(const Value& path);

private:
    static inline Node* Current = nullptr;
    Node* _outer;
};

template <class T>
bool ReadValue(const Value& from, Ref<T>& to) {
    const Ref<Node> found = TemplateScope::Find(from);
    if (!found) return false;
    if constexpr (std::is_same_v<T, Node>) {
        to = found;
    } else {
        to = found->template Get<T>();
    }
    return bool(to);
}
