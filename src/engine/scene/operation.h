// Component methods that data calls by name: from clip events, or a button's `call`. Register in the class's .cpp:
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
// Calls it on every component of the node that has it. Returns false if there is no such component.
bool CallOperation(Node& node, std::string_view name, const std::string& text = "");
// The same on this node or the nearest ancestor that has it.
bool CallOperationAbove(Node& node, std::string_view name, const std::string& text = "");

template <class T>
struct Operation {
    Operation(std::string_view name, void (T::*method)()) {
        Register(name, [method](Component& component, const std::string&) { (As(component)->*method)(); });
    }
    Operation(std::string_view name, void (T::*method)(const std::string&)) {
        Register(name, [method](Component& component, const std::string& text) { (As(component)->*method)(text); });
    }
    // For a callback that doesn't need the component.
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
