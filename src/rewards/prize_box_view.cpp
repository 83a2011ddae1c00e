#include "rewards/prize_box_view.h"

#include "assets/sound_base.h"
#include "rewards/effect_mgr.h"
#include "rewards/pop_ui_effect.h"

void PrizeBoxView::StartInit() {
    BaseView::StartInit();
    InitButton("GetGiftBtn", [this] { OnGetGift(); });
}

void PrizeBoxView::OpenBox(RewardList rewards, const std::string& clip) {
    SoundBase::Play("build_box_fly");
    _box->rewards = std::move(rewards);
    _box->OnShowRewards = {[] { SoundBase::Play("build_open_gift"); }};
    _box->Play(clip);
}

void PrizeBoxView::OnGetGift() {
    if (IsFreeze() || _box->GiftStatus != GiftType::Opened) return;
    GetReward();
    BaseView::OnCloseClicked();
}

FlyTarget PrizeBoxView::TargetOf(PropID item) const {
    return EffectMgr::FindFlyTarget(item);
}

Tween PrizeBoxView::FlyRewards() {
    const Tween all = Sequence(EffectMgr::Instance);
    for (const Ref<PropView>& view : _box->TakeRewards()) {
        all.Insert(0, PopUIEffect::Instance->GetPropFlyInTreasure(view->node, TargetOf(view->Id())));
    }
    return EffectMgr::BlockDuring(Input::Touches, all);
}
