/*
 * Keeps a table from operation names to the classes that offer them, and calls operations by name
 * on a node's components. Registration fills the table; each entry carries its own class test, so
 * a call finds the entries by name first and then asks which of them fits each component. The
 * search up the tree repeats the call for one node until some ancestor responds.
 */
#include "engine/scene/operation.h"

#include <algorithm>
#include <map>

namespace {

// A local static is built on first use, so static Operation objects in other .cpp files can
// register in whatever order they are initialised.
auto& Operations() {
    static std::map<std::string, std::vector<NamedOperation>> operations;
    return operations;
}

}  // namespace

void RegisterOperation(std::string_view name, NamedOperation operation) {
    Operations()[std::string(name)].push_back(std::move(operation));
}

std::vector<std::string> OperationsOf(const Component& component) {
    std::vector<std::string> names;
    for (const auto& [name, operations] : Operations()) {
        const auto isOf = [&](const NamedOperation& operation) { return operation.isOf(component); };
        if (std::ranges::any_of(operations, isOf)) names.push_back(name);
    }
    return names;
}

bool CallOperation(Node& node, std::string_view name, const std::string& text) {
    const auto found = Operations().find(std::string(name));
    if (found == Operations().end()) return false;
    bool any = false;
    std::vector<Ref<Component>> components;  // a snapshot, since a call may change the list
    for (Component* c = node.FirstComponent(); c; c = c->Next()) components.push_back(c);
    for (const Ref<Component>& component : components) {
        for (const NamedOperation& operation : found->second) {
            // An earlier call may have destroyed this component, which makes its Ref null.
            if (!component || !operation.isOf(*component)) continue;
            any = true;
            Guarded([&] { operation.call(*component, text); });
            break;  // only once, even if a base class registered it too
        }
    }
    return any;
}

bool CallOperationAbove(Node& node, std::string_view name, const std::string& text) {
    for (Node* above = &node; above; above = above->Parent()) {
        if (CallOperation(*above, name, text)) return true;
    }
    return false;
}
