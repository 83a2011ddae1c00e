// The four tins of a win streak, and how far the player is.
#include "assets/sound_base.h"
#include "engine/scene/registered.h"
#include "foundation/neighbours.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/level_conf_mgr.h"
#include "level_ui/win_streak.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"

namespace {

class WinSteakStartView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("PlayBtn", [this] { InvokeCloseEvent(); });
        const int wins = DataManager::Get<UserModule>().ContinuousWin;
        for (int step = 1; step <= MostWins; step++) {
            const Ref<Node> reward = node->Find("WinStreakImg/Reward" + std::to_string(step));
            reward->Find("GiftBox")->SetOn(wins < step);
            reward->Find("GetRewards")->SetOn(wins >= step);
            reward->Find("Bg")->SetOn(wins == step);
        }
    }

    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        Style = PopupStyle::Bounce;
    }

    // Whichever way it is left, the next level follows.
    void OnCloseClicked() override {
        if (IsFreeze()) return;
        MainTaskController::ClearTaskQueue();
        MainTaskCallBack();
        SoundBase::Play("alert_show");
        Style = PopupStyle::MoveOutLeft;
        const bool isPast =
            !AskNeighbours().isInGarden() && LevelConfMgr::IsLevelMax(DataManager::Get<UserModule>().Level);
        UIMgr::Instance->PopView(isPast ? "LevelMax" : "LevelsReady", PopType::CloseAll, PopupStyle::MoveInRight);
    }
};

const Registered<WinSteakStartView> WinSteakStartViewClass("WinSteakStartView");

}  // namespace
