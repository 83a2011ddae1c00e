// What levels are made of: loaded while the curtain is closed, released when the level is left.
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

    Ref<Template> GetPrefab(const std::string& key) { return PrefabGroup.GetOrWait(key); }
    void RecycleSceneObject();  // parks all that was taken
    // A child of GameBaseGo, or an instance of its own, at once, if need be. Inactive until whoever asks has placed it.
    Ref<Node> GetSceneObject(const std::string& key);

private:
    Ref<Node> _baseGo;
    OrderedMap<std::string, Ref<Node>> _dicGameBase;  // its children by name; others take them
    bool _completed = false;
};
