#include "engine/scene/operation.h"

#include <unordered_map>
#include <vector>

namespace {

auto& Operations() {
    static std::unordered_map<std::string, std::vector<OperationCall>> operations;
    return operations;
}

}  // namespace

void RegisterOperation(std::string_view name, OperationCall call) {
    Operations()[std::string(name)].push_back(std::move(call));
}

bool CallOperation(Node& node, std::string_view name, const std::string& text) {
    const auto found = Operations().find(std::string(name));
    if (found == Operations().end()) return false;
    bool any = false;
    std::vector<Ref<Component>> components;  // the first call may change the list
    for (Component* c = node.FirstComponent(); c; c = c->Next()) components.push_back(c);
    for (const Ref<Component>& component : components) {
        for (const OperationCall& call : found->second) {
            if (component && call(*component, text)) {
                any = true;
                break;  // once, where a base class registered it too
            }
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
