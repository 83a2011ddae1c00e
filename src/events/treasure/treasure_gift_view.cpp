// A full box of the garden opens, and what was in it flies to where it is used.
#include "assets/sound_base.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/medal_btn.h"
#include "events/treasure/treasure_mgr.h"
#include "foundation/data_manager.h"
#include "home/home_view.h"
#include "rewards/effect_mgr.h"
#include "rewards/open_gift.h"
#include "rewards/pop_ui_effect.h"
#include "ui/ui_mgr.h"

namespace {

GiftBagModule& Event() {
    return DataManager::Get<GiftBagModule>();
}

class TreasureGiftView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("GetGiftBtn", [this] { OnCloseClicked(); });
    }

    void OnStart() override {
        BaseView::OnStart();
        TreasureMgr::Instance->HideCurGift();
        SoundBase::Play("build_box_fly");
        _box->rewards = Event().ReturnTreasureAward();
        _box->OnShowRewards = {[] { SoundBase::Play("build_open_gift"); }};
        _box->Play("Ani_TreasureBox_" + Event().BoxKind() + "_Open");
    }

    // Its rewards are taken, whatever closes it.
    void OnCloseClicked() override {
        if (IsFreeze() || _box->GiftStatus != GiftType::Opened) return;
        Event().OpenBox();
        const Tween all = Sequence(EffectMgr::Instance);
        for (const Ref<PropView>& view : _box->TakeRewards()) {
            const bool isMedal = view->Id() == PropID::Medal && MedalBtn::Instance;
            const FlyTarget target =
                isMedal ? HomeView::Instance->AtRest(MedalBtn::Instance->node) : EffectMgr::FindFlyTarget(view->Id());
            all.Insert(0, PopUIEffect::Instance->GetPropFlyInTreasure(view->node, target));
        }
        EffectMgr::BlockTouchesDuring(all).Then(TakeMainTask());
        BaseView::OnCloseClicked();
    }

private:
    Part<OpenGift> _box{this, "TreasureBox"};
};
const Registered<TreasureGiftView> TreasureGiftViewClass("TreasureGiftView");

}  // namespace
