// What scripts can do with the home.
#include "driver.h"
#include "foundation/data_manager.h"
#include "foundation/in_app_event.h"
#include "home/area_module.h"
#include "home/home_view.h"
#include "home/main_loader.h"
#include "home/replay_view.h"
#include "ui/ui_mgr.h"

namespace {

// "area 3 2" resets to area 3 and then finishes two tasks; without the second number it only
// resets. Each pass takes the first current task, so the list has to be checked for being empty
// before its first entry is read.
void GoToArea(Arguments& arguments) {
    auto& area = DataManager::Get<AreaModule>();
    area.ResetData(int(arguments.Number()));
    for (int left = int(arguments.Number(0)); left > 0; left--) {
        if (area.CurTaskIds.empty()) Fail("there is nothing more to build");
        area.CurFinishId = area.CurTaskIds[0];
        area.FinishTaskIds.push_back(area.CurFinishId);
        area.GetNextTaskIds();
        area.ClearFinishTaskId();
    }
}

// As the home's pager will, without a way back.
void ShowPage(Arguments& arguments) {
    const Ref<Node> pages = MainLoader::Instance().GetSceneObject("View/MainOtherView.prefab");
    const Ref<Node> page = pages->Find(arguments.Word());
    // Moves the page out of the loaded prefab to become a sibling of the home view. It keeps its
    // placement relative to the parent.
    page->SetParent(HomeView::Instance->node->Parent(), Keep::Local);
}

// The second column describes the arguments, with optional ones in brackets.
const DriveCommand Commands[] = {
    {"area", "NUMBER [BUILT]", GoToArea},
    {"replay", "AREA", [](Arguments& arguments) { ReplayView::Show(int(arguments.Number())); }},
    {"popup", "NAME",
     [](Arguments& arguments) { UIMgr::Instance->PopView(arguments.Word(), PopType::Normal, PopupStyle::Bounce); }},
    {"page", "NAME", ShowPage},
    {"link", "URL", [](Arguments& arguments) { InAppEvent::OnHandleEventDeepLink(arguments.Word()); }},
};

}  // namespace
