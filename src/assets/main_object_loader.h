// Large objects of the home that outlast a visit to a level: the garden gate of the treasure room.
#pragma once
#include "assets/instantiate_group.h"
#include "core/singleton.h"

class MainObjectLoader : public Singleton<MainObjectLoader, InstantiateGroup> {
public:
    MainObjectLoader() : Singleton("MainCacheRoot") {}
    // One that was ready is still parked and inactive; one that had to be made first is active.
    Ref<Node> GetOrWaitObject(const std::string& key);
    void RemoveKey(const std::string& key) { _dicAssets.erase(key); }  // its instance belongs to somebody else now
    void Recycle(bool isOn);                                           // parks the garden gate
};
