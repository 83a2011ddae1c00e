// Popup that explains the win streak: its four reward boxes and the player's progress.
#include "assets/sound_base.h"
#include "engine/scene/registered.h"
#include "foundation/saves/user_module.h"
#include "level_ui/levels_ready_view.h"
#include "level_ui/win_streak.h"
#include "ui/main_task_controller.h"
#include "ui/popups/base_view.h"

namespace {

class WinSteakStartView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("PlayBtn", [this] { InvokeCloseEvent(); });
        const int wins = User().ContinuousWin;
        for (int step = 1; step <= UserModule::MaxWinStreak; step++) {
            const Ref<Node> reward = node->Find("WinStreakImg/Reward" + std::to_string(step));
            reward->Find("GiftBox")->SetOn(wins < step);
            reward->Find("GetRewards")->SetOn(wins >= step);
            reward->Find("Bg")->SetOn(wins == step);
        }
    }

    // However it is closed, the pre-level popup follows.
    void OnCloseClicked() override {
        if (IsFreeze()) return;
        MainTaskController::ClearTaskQueue();
        MainTaskCallBack();
        SoundBase::Play("alert_show");
        SlideTo(NextLevelPopup());
    }
};

const Registered<WinSteakStartView> WinSteakStartViewClass("WinSteakStartView");

}  // namespace
