// `blocked`: why a tap or the back key may be ignored now. `settle`: waits until the screen's own animations are over.
#include <cstdio>

#include "board/game_type.h"
#include "driver.h"
#include "engine/ui/pointer.h"
#include "foundation/cache.h"
#include "home/pages/home_view.h"
#include "home/pages/main_view.h"
#include "rewards/got_rewards_effect.h"
#include "scenes/neighbours.h"
#include "ui/input_block.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"

namespace {

// Names the topmost popup only. UIMgr may not exist yet, which counts as no popup.
void ListPopups(std::vector<std::string>& reasons) {
    const Ref<BaseView> top = UIMgr::Instance ? UIMgr::Instance->GetTopView() : nullptr;
    if (!top) return;
    reasons.push_back(fmt::format("the popup {} is {}", top->node->Name(), top->IsFreeze() ? "frozen" : "open"));
}

void ListHome(std::vector<std::string>& reasons) {
    const Ref<HomeView> home = HomeView::Instance;
    if (!home) return;
    if (home->IsMoving()) reasons.push_back("the home slides");
    if (home->IsUIOut()) reasons.push_back("the home's buttons are slid out");
    if (home->IsHeld()) reasons.push_back("HomeView::StopTouch");
    if (!MainTaskController::IsCompletedAllTasks()) {
        // The task is null while tasks remain but none is running, hence "due".
        const auto& task = MainTaskController::Instance->RunningTask();
        reasons.push_back(fmt::format("home task {}", task ? NameOf(task->TaskType) : "due"));
    }
    if (Neighbours::isHomeGuideUp()) reasons.push_back("the home's tutorial");
}

// Adds nothing outside the game scene.
void ListLevel(std::vector<std::string>& reasons) {
    if (!Cache.IsGameScene()) return;
    const GameTypeMgr& game = GameTypeMgr::Instance();
    if (!game.StateIsPlayGame()) reasons.push_back(fmt::format("GameState {}", int(game.GameState())));
    // The position of a name is its bit in StandbyState, so the order must follow that enum:
    // "MeshesMove" at index 5 is tested as 1 << 5 = 32.
    constexpr const char* Busy[] = {"BallFly",  "PlayEffect", "SwitchBornBall",  "FlowerMove",
                                    "DrawLine", "MeshesMove", "RotateWipeEffect"};
    for (size_t bit = 0; bit < std::size(Busy); bit++) {
        if (game.IsStandHaveState(StandbyState(1 << bit))) reasons.push_back(std::string("StandbyState ") + Busy[bit]);
    }
}

// Unlike WhatBlocks, not what only the player ends: an open popup, an ad, a tutorial.
std::string WhyMoving() {
    if (FindNode("Splash") || FindNode("SplashView")) return "the game starts";
    // Relies on InputBlocks having at least one entry whenever touches or buttons are blocked.
    if (IsBlocked(Input::Touches) || IsBlocked(Input::Buttons)) return InputBlocks().front();
    const Ref<BaseView> top = UIMgr::Instance ? UIMgr::Instance->GetTopView() : nullptr;
    // With a popup on top the search ends here: once it is open the screen counts as still,
    // whatever happens behind it.
    if (top) return top->IsFreeze() ? top->node->Name() + " opens or closes" : "";
    const Ref<HomeView> home = HomeView::Instance;
    if (home && (home->IsMoving() || AreRewardsFlying())) return "the home moves";
    if (home && MainView::Instance->IsInMove()) return "the page turns";
    if (home && !MainTaskController::IsCompletedAllTasks()) return "a home task is due";
    const GameTypeMgr& game = GameTypeMgr::Instance();
    // A failed game counts as settled, because it won't return to play without the player.
    const bool isInRound = Cache.IsGameScene() && game.GameState() != GameState::GameFail && !game.StateIsPlayGame();
    return isInRound ? "the level isn't ready for a shot" : "";
}

void Settle(Arguments& arguments) {
    constexpr int SteadyFrames = 10;  // the next animation may begin some frames after the last
    int steady = 0;
    // Called until it returns an empty string. One busy answer sets the count back to 0, so the
    // ten still answers must come in a row.
    const auto whyNot = [&] {
        const std::string reason = WhyMoving();
        steady = reason.empty() ? steady + 1 : 0;
        // The added space keeps the string from being empty while the still answers are being
        // counted; an empty one would end the wait too early.
        return steady < SteadyFrames ? reason + " " : "";
    };
    const double limit = arguments.Number(20);
    // A string left over here means that time ran out, and it holds the last reason, or just the
    // space if the screen had only begun to be still.
    if (const std::string reason = StepUntil(whyNot, limit); !reason.empty())
        Fail("after {} seconds {}", limit, reason);
}
const DriveCommand SettleCommand("settle", "[SECONDS]", Settle);

const DriveCommand Blocked("blocked", "", [](Arguments&) {
    RequireStarted();
    const std::vector<std::string> reasons = WhatBlocks();
    for (const std::string& reason : reasons) std::puts(reason.c_str());
    if (reasons.empty()) std::puts("nothing is blocked");
});

}  // namespace

// Gathers all reasons and doesn't stop at the first, unlike WhyMoving. An empty list means that
// nothing was found.
std::vector<std::string> WhatBlocks() {
    std::vector<std::string> reasons = InputBlocks();
    // While this is set, touches reach no other node, so a tap elsewhere is ignored.
    if (EventSystem::alone) reasons.push_back("only " + EventSystem::alone->Name() + " gets touches");
    ListPopups(reasons);
    ListHome(reasons);
    ListLevel(reasons);
    return reasons;
}
