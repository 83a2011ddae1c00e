// The magic hats at home: their button, what announces them, and what is left of a run when they have gone.
#include "assets/aab_define.h"
#include "assets/webp_async_loader.h"
#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/install.h"
#include "events/magic_hat/leave_magic_hats.h"
#include "events/magic_hat/magic_hat_module.h"
#include "foundation/data_manager.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/neighbours.h"
#include "home/home_icon.h"
#include "home/home_task.h"
#include "ui/countdown.h"
#include "ui/main_task_controller.h"
#include "ui/preview_view.h"
#include "ui/ui_mgr.h"

namespace {

MagicHatModule& Event() {
    return DataManager::Get<MagicHatModule>();
}

// A purchase has closed everything, and the joker still waits for an answer.
bool IsJokerWaiting() {
    return Event().MagicState == MagicHatState::InJoker && DataManager::Runtime().IsOpenJokerView;
}

Routine ReopenJoker() {
    co_await Until([] { return !AskNeighbours().areRewardsFlying(); });
    if (IsJokerWaiting() && !UIMgr::Instance->HasPopView()) HomeView::Instance->Open({"Magicclown"});
}

class MagicHatButton final : public HomeIcon {
public:
    bool IsOpen() override { return PreviewHelper::IsInMagicPreviewLevel() || Event().TimeLeft() > 0; }

    void OnPress() override {
        if (PreviewHelper::IsInMagicPreviewLevel()) {
            HomeView::Instance->UIMoveOut([] {
                const Ref<Node> preview = UIMgr::Instance->PopView("Preview", PopType::Normal, PopupStyle::Bounce);
                preview->Get<PreviewView>()->ShowMagicHatPreview();
            });
            return;
        }
        Event().HideRedPoint();
        HomeView::Instance->Open({"MagicView", PopType::Normal});
    }

    void OnCreate() override {
        HomeView::Instance->OnMoveInCompleted.Add({this, [] {
                                                       if (IsJokerWaiting()) HomeView::Instance->Run(ReopenJoker());
                                                   }});
    }

    void OnEnable() override {
        const bool isPreview = PreviewHelper::IsInMagicPreviewLevel();
        _preview->SetOn(isPreview);
        _showTime->SetOn(!isPreview);
        _redPoint->SetOn(!isPreview && Event().IsRedPoint());
        if (isPreview) {
            const std::vector<int>* levels = GlobalConf::GetArray(GlobalConfig::MagicHatPreviewLevel);
            _preview->Find("ShowTxt")->Get<Text>()->SetKey("^icon_level", {std::to_string(levels->back())});
            WebpAsyncLoader::Instance().TryPrepare(AABDefine::MagicHatPreview);
            return;
        }
        UpdataTimeTxt();
        SecClock::AddListener({this, &MagicHatButton::UpdataTimeTxt});
        Run(DrawAttention(_picture));
    }
    void OnDisable() override { SecClock::RemoveListener({this, &MagicHatButton::UpdataTimeTxt}); }

private:
    void UpdataTimeTxt() {
        _time->SetText(TimeUtil::SecStringFormat(Event().TimeLeft()));
        if (!Event().IsStartMagicHat) Judge();
    }

    Part<Image> _picture{this, "MagicHat"};
    Part<Text> _time{this, "ShowTime/CdTime"};
    Part<Node> _showTime{this, "ShowTime"}, _preview{this, "ShowPreview"}, _redPoint{this, "GameObject/RedPoint"};
};
const Registered<MagicHatButton> MagicHatButtonClass("MagicHatButton");

// The hats have come. They stay from the moment the player sees this.
class MagicHatStartView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("PlayBtn", [this] {
            MainTaskController::ClearTaskQueue();
            if (Event().TimeLeft() == 0) return OnCloseClicked();
            UIMgr::Instance->PopView("MagicView", PopType::CloseAll, PopupStyle::Bounce);
        });
    }

    void OnEnable() override {
        if (!Event().IsStartMagicHat) {
            Event().StartMagicHat();
            JudgeIcons();
        }
        node->Find("ClockBg")->Get<Countdown>()->Start(Event().PeriodsEndTime, [] { Event().TimeLeft(); });
    }
};
const Registered<MagicHatStartView> MagicHatStartViewClass("MagicHatStartView");

void PrepareView() {
    UIMgr::Instance->TryPrepareView("MagicView");
}

const HomeTask Start(EMainTaskType::MagicHat, [] { return Event().IsCanOpenMagicGame(); },
                     {"MagicHatStartView", PopType::Normal}, {.begin = PrepareView});
const RegisterMainTask Settle({EMainTaskType::MagicHatNoShow, [] { return Event().LeaveClosed(); },
                               [](const Action& done) { ShowMagicPot(false, done); }});

}  // namespace

void PrepareMagicHats() {
    if (Event().IsStartMagicHat) PrepareView();
}
