// Registers a component class under its name in templates. In the class's .cpp:
//     static const Registered<Shaker> shaker("Shaker");
// Its public member `fields`, a plain struct, is read from templates and copied to clones; other members are not.
// Include this header in .cpp files only.
#pragma once
#include "engine/data/records.h"
#include "engine/scene/component.h"
#include "engine/scene/copy.h"
#include "engine/scene/field_types.h"

const ComponentClass* FindClass(std::string_view name);
void RegisterClass(ComponentClass& info);

namespace registered {

template <class T>
void RemapLinks(T& field) {
    if constexpr (IsRef<T>) {
        RemapToClone(field);
    } else if constexpr (records::Vector<T> || records::Array<T>) {
        for (auto& item : field) RemapLinks(item);
    } else if constexpr (records::StringMap<T>) {
        for (auto& [key, item] : field) RemapLinks(item);
    } else if constexpr (std::is_class_v<T> && std::is_aggregate_v<T> && !ReadsItself<T>) {
        fields::Each(field, [](std::string_view, auto& inner) { RemapLinks(inner); });
    }
}

template <class T>
std::string UnknownField(const Value& from, const T& fields) {
    for (const auto& [key, value] : from.Members()) {
        bool known = false;
        fields::Each(fields, [&](std::string_view name, const auto&) { known |= name == key; });
        if (!known) return key;
    }
    return "";
}

}  // namespace registered

template <class T>
struct Registered {
    explicit Registered(std::string_view name) {
        ComponentClass& info = ClassInfo<T>::info;
        info.name = name;
        if constexpr (requires(T & component) { component.fields; }) {
            info.copy = [](const Component& from, Component& to) {
                auto& fields = static_cast<T&>(to).fields;
                fields = static_cast<const T&>(from).fields;
                registered::RemapLinks(fields);
            };
            info.read = [](const Value& from, Component& to) {
                auto& fields = static_cast<T&>(to).fields;
                const std::string wrong = ReadRecord(from, fields);
                return wrong.empty() ? registered::UnknownField(from, fields) : wrong;
            };
        }
        RegisterClass(info);
    }
};
