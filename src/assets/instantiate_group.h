// Cache of instances by key. They wait inactive below a root that survives scenes; the caller reparents and activates
// them.
#pragma once
#include "assets/assets_group.h"

class InstantiateGroup : public AssetsGroup<Node> {
public:
    explicit InstantiateGroup(std::string rootName) : _rootName(std::move(rootName)) {}
    Ref<Node> GetRoot();
    void Recycle();  // deactivates all and moves them back below the root

protected:
    bool AddAsset(const std::string& key, Ref<Node> instance) override;
    void Park(Ref<Node> instance);

private:
    Ref<Node> _root;
    std::string _rootName;
};
