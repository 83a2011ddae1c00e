/*
 * Parks cached instances by switching them off and hanging them below a root, which is made on
 * first use below the resident node.
 */
#include "assets/instantiate_group.h"

#include "engine/scene/world.h"

Ref<Node> InstantiateGroup::GetRoot() {
    if (!_root) _root = Node::Make(_rootName, World::Resident());
    return _root;
}

void InstantiateGroup::Park(Ref<Node> instance) {
    instance->SetOn(false);
    instance->SetParent(GetRoot(), Keep::Local);
}

void InstantiateGroup::Recycle() {
    for (const auto& [key, instance] : _dicAssets) {
        if (instance) Park(instance);
    }
}

bool InstantiateGroup::AddAsset(const std::string& key, Ref<Node> instance) {
    // A refused instance is not parked, so its state and parent stay unchanged.
    if (!AssetsGroup::AddAsset(key, instance)) return false;
    if (instance) Park(instance);
    return true;
}
