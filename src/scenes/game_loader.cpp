/*
 * Loads the level's assets one group after another and hands out scene nodes. StartUp sets
 * _completed last, so Completed() is false while a load is pending. Release clears the flag along
 * with the assets, after which StartUp can load again.
 */
#include "scenes/game_loader.h"

#include "assets/res_mgr.h"
#include "core/event_bus.h"
#include "foundation/app_life_cycle.h"
#include "foundation/cache.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/game_modes.h"
#include "foundation/tables/level_conf.h"
#include "scenes/install.h"

namespace {

using Keys = std::vector<std::string>;

}  // namespace

Routine GameLoader::StartUp() {
    if (_completed) co_return;
    co_await AppLifeCycle::LoadFor(SceneType::Game);
    const Keys balls = {"Ball", "AimBall"};
    co_await PrefabGroup.WaitLoadGroup(balls);
    const Loading<Node> base = Assets::Load<Node>("GameBaseGo");
    _baseGo = co_await base;
    if (_baseGo) {
        // Indexed by name now, because callers move these children to other parents, where a
        // search below _baseGo would miss them.
        for (const Ref<Node>& child : _baseGo->Children()) _dicGameBase.insert({child->Name(), child});
        _baseGo->SetOn(false);
        _baseGo->SetParent(InstantiateGroup.GetRoot(), Keep::Local);
    }
    const Keys aim = {"PopView/StartGameAim.prefab"};
    // This goes into the group of ResMgr and not into the loader's own, so Release leaves it
    // loaded.
    co_await ResMgr::Instance->InstantiateGroup.WaitLoadGroup(aim);
    const std::optional<GameType> mode = ConfigMgr::Instance().GetConfGameType();
    // Without a mode, or with one that lists no preloads, there is nothing more to wait for.
    if (mode && !InfoOf(*mode).preloads.empty()) {
        const Keys own(InfoOf(*mode).preloads.begin(), InfoOf(*mode).preloads.end());
        co_await PrefabGroup.WaitLoadGroup(own);
    }
    _completed = true;
}

void GameLoader::Release() {
    _completed = false;
    PrefabGroup.ReleaseAll();
    InstantiateGroup.ReleaseAll();
    _dicGameBase.clear();
    Assets::Release(std::exchange(_baseGo, {}));
}

void GameLoader::RecycleSceneObject() {
    for (const auto& [name, child] : _dicGameBase) {
        // A child that was handed out may no longer exist.
        if (!child) continue;
        child->SetOn(false);
        child->SetParent(_baseGo, Keep::Local);
    }
    InstantiateGroup.Recycle();
}

Ref<Node> GameLoader::GetSceneObject(const std::string& key) {
    if (const Ref<Node>* child = _dicGameBase.Find(key)) return *child;
    return InstantiateGroup.GetOrWait(key);
}

void AnnounceLeavingLevel() {
    EnumEvent::Dispatch(EventDefine::APP_READY_LEAVE_GAME);
}
