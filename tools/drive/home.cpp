// Script commands for the home screen.
#include <algorithm>

#include "driver.h"
#include "engine/scene/world.h"
#include "foundation/in_app_event.h"
#include "foundation/saves/user_module.h"
#include "home/pages/home_view.h"
#include "home/room/area_module.h"
#include "shop/iap_observer.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/top_bar.h"
#include "ui/widgets/top_energy_bar.h"

namespace {

void GoToArea(Arguments& arguments) {
    auto& area = AreaProgress();
    area.ResetData(int(arguments.Number()));
    for (int left = int(arguments.Number(0)); left > 0; left--) {
        if (area.CurTaskIds.empty()) Fail("there is nothing more to build");
        area.CurFinishId = area.CurTaskIds[0];
        area.FinishTaskIds.push_back(area.CurFinishId);
        area.GetNextTaskIds();
        area.ClearFinishTaskId();
    }
}

// Starts with a player who has reached this level and knows the game.
void StartPlayer(Arguments& arguments) {
    const int level = int(arguments.Number());
    RunLine("start fresh");
    auto& user = User();
    user.Level = level;
    user.IsAcceptPrompt = user.IsShowWinSteak = true;
    user.Save();
    RunLine("start");
}

// Grants these products without presenting them, as if the program had ended right after the payment.
void PayFor(Arguments& arguments) {
    while (!arguments.IsEmpty()) IAPObserver::GrantTransaction({IAPProductID(int(arguments.Number())), 1});
}

void OpenOnly(Arguments& arguments) {
    std::vector<std::string> wanted;
    while (!arguments.IsEmpty()) wanted.push_back(arguments.Word());
    std::erase_if(MainTaskFactory::Registry(), [&](const MainTaskBase& task) {
        return std::ranges::find(wanted, task.part.empty() ? NameOf(task.TaskType) : task.part) == wanted.end();
    });
}

std::string WhyNotShown(const Node& node, const char* path, int saved) {
    const Ref<Node> counter = node.Find(path);
    if (!counter || !counter->IsActive() || TextOf(*counter) == std::to_string(saved)) return "";
    return fmt::format("{} shows {}, not {}", counter->Path(), TextOf(*counter), saved);
}

std::string WhyWrongCounter(const Node& node) {
    if (!node.IsOn()) return "";
    auto& user = User();
    std::string reason;
    if (const Ref<TopBar> bar = node.Get<TopBar>()) reason = WhyNotShown(node, "Number", bar->GetNum());
    if (node.Get<TopEnergyBar>()) reason = WhyNotShown(node, "Icon/NumText", user.GetEnergy());
    if (node.Get<HomeView>()) reason = WhyNotShown(node, "BottomNode/LevelBtn/LevelText", user.Level);
    for (const Node* child = node.FirstChild(); child && reason.empty(); child = child->Next()) {
        reason = WhyWrongCounter(*child);
    }
    return reason;
}

// While anything moves or flies there, the counters may lag behind.
const DriveCondition countersRight("counters", "", [](Arguments&) -> std::string {
    return HomeView::Instance && HomeView::Instance->IsIdle() ? WhyWrongCounter(*World::Scene()) : "";
});

const DriveCommand HomeCommands[] = {
    {"player", "LEVEL", StartPlayer},
    {"paid", "PRODUCT...", PayFor},
    {"tasks", "[NAME...]", OpenOnly},
    {"area", "NUMBER [BUILT]", GoToArea},
    {"popup", "NAME",
     [](Arguments& arguments) {
         const std::string name = arguments.Word();
         if (!UIMgr::Instance) Fail("no popup can open before `settle` or `until visible LevelBtn 20`");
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
