// Popup that announces the magic hat event. Showing it starts the event period.
#include "core/time_util.h"
#include "engine/scene/registered.h"
#include "events/magic_hat/magic_hat_module.h"
#include "home/pages/home_icon.h"
#include "ui/main_task_controller.h"
#include "ui/popups/base_view.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/countdown.h"

namespace {

class MagicHatStartView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("PlayBtn", [this] { OnOpenBtnClick(); });
    }

    void OnEnable() override {
        MagicHatModule& hats = MagicHats();
        // Opening the popup again during a running event must not restart the period or move the
        // time of the icon tip, so this block runs just when no event is on.
        if (!hats.IsStartMagicHat) {
            hats.StartMagicHat();
            hats.SetShowIconTipTime(TimeUtil::Tomorrow());
            JudgeIcon("MagicHatButton");
        }
        // The countdown asks the module for the time left through this callback instead of keeping
        // its own copy.
        _clock->Start([] { return MagicHats().CheckTimeLeft(); });
    }

private:
    void OnOpenBtnClick() {
        MainTaskController::ClearTaskQueue();
        // The event can end while the popup is open. The button then closes the popup instead of
        // opening the game screen.
        if (!MagicHats().IsStartMagicHat) return OnCloseClicked();
        UIMgr::Instance->PopView("MagicView", PopType::CloseAll, PopupStyle::Bounce);
    }

    Part<Countdown> _clock{this, "ClockBg"};
};
const Registered<MagicHatStartView> MagicHatStartViewClass("MagicHatStartView");

}  // namespace
