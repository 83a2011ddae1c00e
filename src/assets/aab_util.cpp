#include "assets/aab_util.h"

#include <utility>

#include "core/device.h"
#include "engine/base/ordered_map.h"
#include "engine/scene/world.h"

namespace {

using Prefabs = OrderedMap<std::string, Ref<Template>>;
Prefabs CommonPrefabs, MainPrefabs, GamePrefabs;

Ref<Template> LoadPrefab(const std::string& key, Prefabs& cache) {
    if (const Ref<Template>* known = cache.Find(key); known && *known) return *known;
    const Ref<Template> found = Assets::LoadNow<Template>(key);
    if (found) cache[key] = found;
    return found;
}

Ref<Node> Copy(Ref<Template> prefab, Ref<Node> parent) {
    return prefab ? prefab->Copy(parent ? parent : World::Scene()) : nullptr;
}

}  // namespace

namespace AABUtil {

Ref<Template> LoadCommonPrefab(const std::string& key, bool needCache) {
    return needCache ? LoadPrefab(key, CommonPrefabs) : Template::Find(key);
}

Ref<Template> LoadMainPrefab(const std::string& key) {
    return LoadPrefab(key, MainPrefabs);
}

void ClearMainCache() {
    for (const auto& [key, prefab] : std::exchange(MainPrefabs, {})) Assets::Release(prefab);
}

Ref<Template> LoadGamePrefab(const std::string& key) {
    return LoadPrefab(key, GamePrefabs);
}

void ReleaseGamePrefab(const std::string& key) {
    if (const Ref<Template>* prefab = GamePrefabs.Find(key)) Assets::Release(*prefab);
    GamePrefabs.erase(key);
}

Ref<Node> InstantiateMainPrefab(const std::string& key, Ref<Node> parent) {
    return Copy(LoadMainPrefab(key), parent);
}

Ref<Node> InstantiateGamePrefab(const std::string& key, Ref<Node> parent) {
    return Copy(LoadGamePrefab(key), parent);
}

Ref<Node> InstantiateSyn(const std::string& key, Ref<Node> parent) {
    return Copy(Template::Find(key), parent);
}

std::string GetPrefabKey(const std::string& key) {
    return Device::ISLow() ? key + "_Low" : key;
}

}  // namespace AABUtil
