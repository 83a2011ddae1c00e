// Script commands for the home screen.
#include <algorithm>

#include "driver.h"
#include "foundation/in_app_event.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "home/room/area_module.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"

namespace {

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

void OpenOnly(Arguments& arguments) {
    std::vector<std::string> wanted;
    while (!arguments.IsEmpty()) wanted.push_back(arguments.Word());
    std::erase_if(MainTaskFactory::Registry(), [&](const MainTaskBase& task) {
        return std::ranges::find(wanted, task.part.empty() ? NameOf(task.TaskType) : task.part) == wanted.end();
    });
}

const DriveCommand HomeCommands[] = {
    {"tasks", "[NAME...]", OpenOnly},
    {"area", "NUMBER [BUILT]", GoToArea},
    {"popup", "NAME",
     [](Arguments& arguments) {
         const std::string name = arguments.Word();
         if (name == "ShopView") {
             UIMgr::Instance->PopShopView();
         } else if (name == "GetAdsGoldView") {
             UIMgr::Instance->PopGetAdsGoldView();
         } else {
             UIMgr::Instance->PopView(name, PopType::Normal, PopupStyle::Bounce);
         }
     }},
    {"link", "URL", [](Arguments& arguments) { InAppEvent::OnHandleEventDeepLink(arguments.Word()); }},
};

}  // namespace
