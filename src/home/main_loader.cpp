#include "home/main_loader.h"

#include "assets/res_mgr.h"
#include "foundation/cache.h"
#include "home/install.h"

namespace {

constexpr char OuterPages[] = "View/MainOtherView.prefab";

}  // namespace

Routine MainLoader::StartUp() {
    const std::vector<std::string> pager = {"View/MainView.prefab"};
    co_await ResMgr::Instance->PrefabGroup.WaitLoadGroup(pager);
}

void MainLoader::Release() {
    if (InstantiateGroup.IsReady(OuterPages)) InstantiateGroup.ReleaseOne(OuterPages);
}

Routine LoadMainView() {
    return MainLoader::Instance().StartUp();
}

void PrepareOuterPages() {
    MainLoader::Instance().InstantiateGroup.TryPrepare(OuterPages);
}

void ReleaseMainView() {
    MainLoader::Instance().Release();
}
