// Popup that opens a garden box. The rewards then fly to their counters.
#include "assets/sound_base.h"
#include "core/log_help.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/medal_btn.h"
#include "events/treasure/treasure_mgr.h"
#include "home/pages/home_view.h"
#include "rewards/effect_mgr.h"
#include "rewards/open_gift.h"
#include "rewards/pop_ui_effect.h"
#include "ui/popups/ui_mgr.h"

namespace {

class TreasureGiftView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsNeedStopEventSystem() const override { return false; }
    bool IsAllowBlankClick() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("GetGiftBtn", [this] { OnGetGift(); });
    }

    void OnStart() override {
        BaseView::OnStart();
        TreasureMgr::Instance->HideCurGift();
        SoundBase::Play("build_box_fly");
        _box->rewards = Garden().ReturnTreasureAward();
        _box->OnShowRewards = {[] { SoundBase::Play("build_open_gift"); }};
        _box->Play("Ani_TreasureBox_" + Garden().BoxKind() + "_Open");
    }

    void OnCloseClicked() override { OnGetGift(); }

private:
    void OnGetGift() {
        if (IsFreeze() || _box->GiftStatus != GiftType::Opened) return;
        GetReward();
        BaseView::OnCloseClicked();
    }

    // All flights have the same duration, so they arrive together.
    void GetReward() {
        Garden().OpenBox();
        const Tween all = Sequence(EffectMgr::Instance);
        for (const Ref<PropView>& view : _box->TakeRewards()) {
            const bool isMedal = view->Id() == PropID::Medal && MedalBtn::Instance;
            const FlyTarget target =
                isMedal ? HomeView::Instance->AtRest(MedalBtn::Instance->node) : EffectMgr::FindFlyTarget(view->Id());
            all.Insert(0, PopUIEffect::Instance->GetPropFlyInTreasure(view->node, target));
            if (isMedal) all.Then(MedalBtn::Instance.Get(), &MedalBtn::UpdateProgress);
        }
        EffectMgr::BlockDuring(Input::Touches, all).Then([afterBox = TakeMainTask()] {
            LogHelp::LogDebug(LogLabel::Treasure, "PropFlyCallBack");
            afterBox();
        });
        TreasureMgr::Instance->SwicthGiftShow();
    }

    Part<OpenGift> _box{this, "TreasureBox"};
};
const Registered<TreasureGiftView> TreasureGiftViewClass("TreasureGiftView");

}  // namespace
