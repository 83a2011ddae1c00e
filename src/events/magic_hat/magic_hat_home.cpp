// The magic hats at home: their button, what announces them, and what is left of a run when they have gone.
#include "assets/aab_define.h"
#include "assets/res_mgr.h"
#include "assets/webp_async_loader.h"
#include "core/log_help.h"
#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/install.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_popups.h"
#include "foundation/neighbours.h"
#include "foundation/saves/data_manager.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/arrival/home_task.h"
#include "home/pages/home_icon.h"
#include "ui/main_task_controller.h"
#include "ui/popups/preview_view.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/countdown.h"

namespace {

// A purchase has closed everything, and the joker still waits for an answer.
bool IsJokerWaiting() {
    return MagicHatModule::Get().MagicState == MagicHatState::InJoker && DataManager::Runtime().ReturnIsOpenJokerView();
}

Routine OnPopJokerView() {
    co_await Until([] { return !AskNeighbours().areRewardsFlying(); });
    if (IsJokerWaiting() && !UIMgr::Instance->HasPopView()) HomeView::Instance->Open({"Magicclown"});
}

class MagicHatButton final : public HomeIcon {
public:
    bool IsOpen() override {
        LogHelp::LogDebug(LogLabel::MagicHat, "JudgeShowMagicHatIcon!!!!");
        if (PreviewHelper::IsInMagicPreviewLevel()) return true;
        MagicHatModule& hats = MagicHatModule::Get();
        if (hats.IsEndMagic()) hats.CloseMagicHat();
        return hats.IsStartMagicHat;
    }

    void OnPress() override {
        if (PreviewHelper::IsInMagicPreviewLevel()) {
            HomeView::Instance->UIMoveOut([] {
                const Ref<Node> preview = UIMgr::Instance->PopView("Preview", PopType::Normal, PopupStyle::Bounce);
                preview->Get<PreviewView>()->ShowMagicHatPreview();
            });
            return;
        }
        AddShowIconTime();
        HomeView::Instance->Open({"MagicView", PopType::Normal});
    }

    void OnCreate() override {
        HomeView::Instance->OnMoveInCompleted.Add({this, [] {
                                                       if (IsJokerWaiting()) HomeView::Instance->Run(OnPopJokerView());
                                                   }});
    }

    void OnEnable() override {
        const bool isPreview = PreviewHelper::IsInMagicPreviewLevel();
        _preview->SetOn(isPreview);
        _showTime->SetOn(!isPreview);
        _redPoint->SetOn(!isPreview && MagicHatModule::Get().IsRedPoint());
        if (isPreview) {
            const std::vector<int>* levels = GlobalConf::GetArray(GlobalConfig::MagicHatPreviewLevel);
            _preview->Find("ShowTxt")->Get<Text>()->SetKey("^icon_level", {std::to_string(levels->back())});
            WebpAsyncLoader::Instance().TryPrepare(AABDefine::MagicHatPreview);
            return;
        }
        UpdataTimeTxt();
        if (!node->IsOn()) return;  // the window ended while the button was away
        SecClock::AddListener({this, &MagicHatButton::UpdataTimeTxt});
        Run(DrawAttention(_picture));
    }
    void OnDisable() override { SecClock::RemoveListener({this, &MagicHatButton::UpdataTimeTxt}); }

private:
    void UpdataTimeTxt() {
        const int64_t left = MagicHatModule::Get().CheckTimeLeft();
        _time->SetText(TimeUtil::SecStringFormat(left));
        if (left == 0) Judge();
    }
    static void AddShowIconTime() {
        MagicHatModule& hats = MagicHatModule::Get();
        if (hats.IsRedPoint()) hats.SetShowIconTipTime(TimeUtil::Tomorrow());
    }

    Part<Image> _picture{this, "MagicHat"};
    Part<Text> _time{this, "ShowTime/CdTime"};
    Part<Node> _showTime{this, "ShowTime"}, _preview{this, "ShowPreview"}, _redPoint{this, "GameObject/RedPoint"};
};
const Registered<MagicHatButton> MagicHatButtonClass("MagicHatButton");

// Announces the event. Showing it opens the window.
class MagicHatStartView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("PlayBtn", [this] { OnOpenBtnClick(); });
    }

    void OnEnable() override {
        MagicHatModule& hats = MagicHatModule::Get();
        if (!hats.IsStartMagicHat) {
            hats.StartMagicHat();
            hats.SetShowIconTipTime(TimeUtil::Tomorrow());
            JudgeIcon("MagicHatButton");
        }
        TimeClick();
        SecClock::AddListener({this, &MagicHatStartView::TimeClick});
    }
    void OnDisable() override { SecClock::RemoveListener({this, &MagicHatStartView::TimeClick}); }

private:
    void TimeClick() { ShowCountdown(_clock, MagicHatModule::Get().CheckTimeLeft()); }

    void OnOpenBtnClick() {
        MainTaskController::ClearTaskQueue();
        if (!MagicHatModule::Get().IsStartMagicHat) return OnCloseClicked();
        UIMgr::Instance->PopView("MagicView", PopType::CloseAll, PopupStyle::Bounce);
    }

    Part<Node> _clock{this, "ClockBg"};
};
const Registered<MagicHatStartView> MagicHatStartViewClass("MagicHatStartView");

bool IsWindowDue() {
    if (!MagicHatModule::Get().IsCanOpenMagicGame()) return false;
    for (const char* view : {"MagicView", "MagicHatStartView"}) UIMgr::Instance->TryPrepareView(view);
    return true;
}

void SettleRun(const Action& done) {
    ShowMagicPot(false, done);
}

const HomeTask MainTaskMagicHat(EMainTaskType::MagicHat, IsWindowDue, {"MagicHatStartView", PopType::Normal});
const RegisterMainTask MainTaskMagicNoShow({EMainTaskType::MagicHatNoShow,
                                            [] { return MagicHatModule::Get().ResetMagicState(); }, SettleRun});

}  // namespace

void PrepareMagicHats() {
    if (MagicHatModule::Get().IsStartMagicHat)
        ResMgr::Instance->InstantiateGroup.TryPrepare("PopView/MagicView.prefab");
}

void InstallMagicHat() {
    AskNeighbours().isJokerWaiting = IsJokerWaiting;
}
