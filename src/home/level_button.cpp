// Stands in until the home page has its own class: its button goes straight into the level.
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/ui/button.h"
#include "foundation/app_life_cycle.h"
#include "scenes/loading_mgr.h"
#include "ui/ui_mgr.h"

namespace {

Routine Bind() {
    co_await NextFrame();
    const Ref<Node> button = UIMgr::Instance->node->Find("MainView/ViewNode/HomeView/BottomNode/LevelBtn");
    if (button) button->Get<Button>()->onClick.Add(LoadingMgr::LoadGame);
}

const AppHook BindButton(AppPhase::EnterHome, 5, [] { UIMgr::Instance->Run(Bind()); });

}  // namespace
