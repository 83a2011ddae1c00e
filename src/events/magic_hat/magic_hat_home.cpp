// The magic hat event on the home screen: its button, and the home tasks that announce it and settle an expired round.
#include "assets/aab_define.h"
#include "assets/res_mgr.h"
#include "core/log_help.h"
#include "core/time_util.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/install.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_popups.h"
#include "foundation/tables/global_config.h"
#include "home/arrival/home_task.h"
#include "home/pages/home_icon.h"
#include "home/pages/preview_view.h"
#include "shop/neighbours.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/countdown.h"

namespace {

class MagicHatButton final : public HomeIcon {
public:
    bool IsOpen() override {
        LogHelp::LogDebug(LogLabel::MagicHat, "JudgeShowMagicHatIcon!!!!");
        if (PreviewHelper::IsInMagicPreviewLevel()) return true;
        MagicHatModule& hats = MagicHats();
        if (hats.IsEndMagic()) hats.CloseMagicHat();
        return hats.IsStartMagicHat;
    }

    void OnPress() override {
        if (PreviewHelper::IsInMagicPreviewLevel()) return PreviewHelper::Open(&PreviewView::ShowMagicHatPreview);
        AddShowIconTime();
        HomeView::Instance->Open({"MagicView", PopType::Normal});
    }

    void OnEnable() override {
        const bool isPreview = PreviewHelper::IsInMagicPreviewLevel();
        _preview->SetOn(isPreview);
        _time->node->SetOn(!isPreview);
        _redPoint->SetOn(!isPreview && MagicHats().IsRedPoint());
        if (isPreview) {
            PreviewHelper::ShowOnIcon(*_previewText, GlobalConfig::MagicHatPreviewLevel, AABDefine::MagicHatPreview);
            return;
        }
        _time->Start([] { return MagicHats().CheckTimeLeft(); }, {this, &MagicHatButton::Judge});
        if (!node->IsOn()) return;  // the event ended while the button was hidden
        Run(DrawAttention(_picture));
    }

private:
    static void AddShowIconTime() {
        MagicHatModule& hats = MagicHats();
        if (hats.IsRedPoint()) hats.SetShowIconTipTime(TimeUtil::Tomorrow());
    }

    Part<Image> _picture{this, "MagicHat"};
    Part<Countdown> _time{this, "ShowTime"};
    Part<Text> _previewText{this, "ShowPreview/ShowTxt"};
    Part<Node> _preview{this, "ShowPreview"}, _redPoint{this, "GameObject/RedPoint"};
};
const Registered<MagicHatButton> MagicHatButtonClass("MagicHatButton");

bool IsPeriodDue() {
    if (!MagicHats().IsCanOpenMagicGame()) return false;
    for (const char* view : {"MagicView", "MagicHatStartView"}) UIMgr::Instance->TryPrepareView(view);
    return true;
}

void SettleRound(const Action& done) {
    ShowMagicPot(false, done);
}

const HomeTask MainTaskMagicHat(EMainTaskType::MagicHat, IsPeriodDue, {"MagicHatStartView", PopType::Normal});
const RegisterMainTask MainTaskMagicNoShow({EMainTaskType::MagicHatNoShow, [] { return MagicHats().ResetMagicState(); },
                                            SettleRound});

}  // namespace

void PrepareMagicHats() {
    if (MagicHats().IsStartMagicHat) ResMgr::Instance->InstantiateGroup.TryPrepare("PopView/MagicView.prefab");
}

void InstallMagicHat() {
    Neighbours::isJokerWaiting = IsJokerWaiting;
}
