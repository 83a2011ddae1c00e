// Operations of components that data calls by name: clips with their events, buttons with `call`. In the class's .cpp:
//     static const Operation<Bell> ring("Ring", &Bell::Ring);
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/component.h"

// Whether the component has the operation; then it has run.
using OperationCall = std::function<bool(Component& component, const std::string& text)>;
void RegisterOperation(std::string_view name, OperationCall call);
// On every component of the node that has it. False when none has.
bool CallOperation(Node& node, std::string_view name, const std::string& text = "");
// On the nearest node from here upwards that has it.
bool CallOperationAbove(Node& node, std::string_view name, const std::string& text = "");

template <class T>
struct Operation {
    Operation(std::string_view name, void (T::*method)()) {
        RegisterOperation(name, [method](Component& component, const std::string&) {
            T* target = dynamic_cast<T*>(&component);
            if (target) Guarded([&] { (target->*method)(); });
            return target != nullptr;
        });
    }
    Operation(std::string_view name, void (T::*method)(const std::string&)) {
        RegisterOperation(name, [method](Component& component, const std::string& text) {
            T* target = dynamic_cast<T*>(&component);
            if (target) Guarded([&] { (target->*method)(text); });
            return target != nullptr;
        });
    }
};
