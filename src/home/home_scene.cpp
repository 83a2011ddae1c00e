// What the home's scene asks of its surroundings.
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "foundation/app_life_cycle.h"
#include "scenes/loading_mgr.h"
#include "ui/ui_mgr.h"

namespace {

// Until the home page has its own class, its button goes straight into the level.
Routine BindLevelButton() {
    co_await NextFrame();
    const Ref<Node> button = UIMgr::Instance->GetMainView()->Find("ViewNode/HomeView/BottomNode/LevelBtn");
    if (button) button->Get<Button>()->onClick.Add(LoadingMgr::LoadGame);
}

const AppHook Begin(AppPhase::EnterHome, 5, [] {
    UIMgr::Instance->EscapeViewName = [] { return std::string("QuitGame"); };
    UIMgr::Instance->Run(BindLevelButton());
});

}  // namespace
