// What the home is made of. It stays in memory while levels are played.
#pragma once
#include "assets/instantiate_group.h"
#include "core/singleton.h"

class MainLoader : public Singleton<MainLoader> {
public:
    ::InstantiateGroup InstantiateGroup{"MainInstantiate"};

    Routine StartUp();  // once, behind the splash
    void Release();     // what a level doesn't need to come back to

    // At once, if need be. Inactive until whoever asks has placed it.
    Ref<Node> GetSceneObject(const std::string& key) { return InstantiateGroup.GetOrWait(key); }
};
