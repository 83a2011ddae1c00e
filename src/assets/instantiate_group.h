// Instances by key, parked out of sight until somebody takes them: inactive, below a root that survives scenes. Who
// takes one gives it a parent and switches it on.
#pragma once
#include "assets/assets_group.h"

class InstantiateGroup : public AssetsGroup<Node> {
public:
    explicit InstantiateGroup(std::string rootName) : _rootName(std::move(rootName)) {}
    Ref<Node> GetRoot();
    void Recycle();  // parks all of them again

protected:
    bool AddAsset(const std::string& key, Ref<Node> instance) override;
    void Park(Ref<Node> instance);

private:
    Ref<Node> _root;
    std::string _rootName;
};
