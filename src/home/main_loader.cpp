#include "home/main_loader.h"

#include "assets/res_mgr.h"
#include "foundation/app_life_cycle.h"
#include "foundation/cache.h"

namespace {

constexpr char OuterPages[] = "View/MainOtherView.prefab";

const LoadStep Load(SceneType::Main, 10, [] { return MainLoader::Instance().StartUp(); });
const AppHook Prepare(AppPhase::Prepare, 10, [] { MainLoader::Instance().InstantiateGroup.TryPrepare(OuterPages); });
const AppHook Leave(AppPhase::LeaveHome, 20, [] { MainLoader::Instance().Release(); });

}  // namespace

Routine MainLoader::StartUp() {
    const std::vector<std::string> pager = {"View/MainView.prefab"};
    co_await ResMgr::Instance->PrefabGroup.WaitLoadGroup(pager);
}

void MainLoader::Release() {
    if (InstantiateGroup.IsReady(OuterPages)) InstantiateGroup.ReleaseOne(OuterPages);
}
