// Operations of components that data calls by name: clips with their events, buttons with `call`. In the class's .cpp:
//     static const Operation<Bell> ring("Ring", &Bell::Ring);
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component.h"

struct NamedOperation {
    bool (*isOf)(const Component& component);
    std::function<void(Component& component, const std::string& text)> call;
};
void RegisterOperation(std::string_view name, NamedOperation operation);
std::vector<std::string> OperationsOf(const Component& component);
// On every component of the node that has it. False when none has.
bool CallOperation(Node& node, std::string_view name, const std::string& text = "");
// On the nearest node from here upwards that has it.
bool CallOperationAbove(Node& node, std::string_view name, const std::string& text = "");

template <class T>
struct Operation {
    Operation(std::string_view name, void (T::*method)()) {
        Register(name, [method](Component& component, const std::string&) { (As(component)->*method)(); });
    }
    Operation(std::string_view name, void (T::*method)(const std::string&)) {
        Register(name, [method](Component& component, const std::string& text) { (As(component)->*method)(text); });
    }
    // What needs nothing of the component.
    Operation(std::string_view name, const std::function<void()>& call) {
        Register(name, [call](Component&, const std::string&) { call(); });
    }

private:
    static T* As(Component& component) { return dynamic_cast<T*>(&component); }
    template <class F>
    static void Register(std::string_view name, F call) {
        RegisterOperation(name, {[](const Component& c) { return dynamic_cast<const T*>(&c) != nullptr; }, call});
    }
};
