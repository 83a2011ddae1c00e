// Synchronous loading, caching and instantiation of templates (prefabs). A missing one is null.
#pragma once
#include <string>

#include "engine/assets/assets.h"

namespace AABUtil {

Ref<Template> LoadMainPrefab(const std::string& key);  // kept while the player is at home
void ClearMainCache();
Ref<Template> LoadGamePrefab(const std::string& key);  // kept from level to level, until it is released
void ReleaseGamePrefab(const std::string& key);

// In the scene, unless a parent is given.
Ref<Node> InstantiateMainPrefab(const std::string& key, Ref<Node> parent = {});
Ref<Node> InstantiateGamePrefab(const std::string& key, Ref<Node> parent = {});
Ref<Node> InstantiateSyn(const std::string& key, Ref<Node> parent = {});

std::string GetPrefabKey(const std::string& key);  // on low-end devices, the key of the lighter variant

// Not called by the game. Cached permanently; without `needCache` it is freed between scenes unless held elsewhere.
Ref<Template> LoadCommonPrefab(const std::string& key, bool needCache = true);

}  // namespace AABUtil
