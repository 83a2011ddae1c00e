// Cache of instances that survive scene changes, created in the background one at a time.
#pragma once
#include "assets/instantiate_group.h"
#include "core/singleton.h"

class AsynInstantiate : public InstantiateGroup {
public:
    explicit AsynInstantiate(std::string rootName = "AsynInstantiate") : InstantiateGroup(std::move(rootName)) {}
    bool IsEmpty() const { return _readySet.empty(); }
    // A cached instance is returned as it is; one that had to be loaded now is activated. Null for an unknown key.
    Ref<Node> GetOrWaitObject(const std::string& key);
    void Release(const std::string& key);  // does nothing for one that is only queued

    // Not called by the game
    void DestroyAll();

protected:
    bool AddAsset(const std::string& key, Ref<Node> instance) override;  // a key that is cached already is no error
};

// The home's cache. It keeps the garden while levels are played.
class MainObjectLoader : public Singleton<MainObjectLoader, AsynInstantiate> {
public:
    static constexpr const char* Garden = "GardenGate";
    MainObjectLoader() : Singleton("MainCacheRoot") {}

    void Recycle(bool isActive);                                       // takes the garden out of the scene
    void RemoveKey(const std::string& key) { _dicAssets.erase(key); }  // the instance itself stays

    // Not called by the game
    bool HasKey(const std::string& key) const { return IsReady(key) || _readySet.contains(key); }
};
