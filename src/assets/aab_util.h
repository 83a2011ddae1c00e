// Templates and their instances at once, for those who can't prepare them. One that is missing is none.
#pragma once
#include <string>

#include "engine/assets/assets.h"

namespace AABUtil {

// Kept for good. Without `needCache` somebody else holds it, or it goes between scenes.
Ref<Template> LoadCommonPrefab(const std::string& key, bool needCache = true);
Ref<Template> LoadMainPrefab(const std::string& key);  // kept while the player is at home
void ClearMainCache();
Ref<Template> LoadGamePrefab(const std::string& key);  // kept from level to level, until it is released
void ReleaseGamePrefab(const std::string& key);

// In the scene, unless a parent is given.
Ref<Node> InstantiateMainPrefab(const std::string& key, Ref<Node> parent = {});
Ref<Node> InstantiateGamePrefab(const std::string& key, Ref<Node> parent = {});
Ref<Node> InstantiateSyn(const std::string& key, Ref<Node> parent = {});

std::string GetPrefabKey(const std::string& key);  // on weak devices that of the lighter variant

}  // namespace AABUtil
