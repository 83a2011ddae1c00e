// Asset loader of the level scene: loads behind the closed curtain and releases when the level is left.
#pragma once
#include "assets/instantiate_group.h"
#include "scenes/loader.h"

class GameLoader final : public ILoader {
public:
    AssetsGroup<Template> PrefabGroup;
    ::InstantiateGroup InstantiateGroup{"GameInstantiate"};

    bool Completed() const { return _completed; }
    const char* SceneName() const override { return "Game"; }
    Routine StartUp() override;
    void Release() override;

    // Returns the child of GameBaseGo with this name, or else an instance of the template, loaded synchronously if
    // necessary. The node is inactive; the caller positions and activates it.
    Ref<Node> GetSceneObject(const std::string& key);

    // Not called by the game
    Ref<Template> GetPrefab(const std::string& key) { return PrefabGroup.GetOrWait(key); }
    void RecycleSceneObject();  // takes back and deactivates all nodes that were handed out

private:
    Ref<Node> _baseGo;
    OrderedMap<std::string, Ref<Node>> _dicGameBase;  // its children by name; callers reparent them
    bool _completed = false;
};
