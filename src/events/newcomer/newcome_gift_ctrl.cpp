/*
 * Shows the wins of the current stage against that stage's own goal, with a tip that lists its
 * rewards. UpdateNewcomeGiftCtrl writes the numbers and starts a tween that feeds SetProgress,
 * unless the widget is hidden. A press opens the tip and starts a timer that closes it, and
 * UpdateTipList refreshes it while it is open.
 */
#include "events/newcomer/newcome_gift_ctrl.h"

#include <algorithm>

#include "engine/scene/registered.h"
#include "events/newcomer/newcome_gift_helper.h"
#include "foundation/saves/user_module.h"
#include "rewards/effect_mgr.h"
#include "rewards/rewards_tip.h"

namespace {

const Registered<NewcomeGiftCtrl> NewcomeGiftCtrlClass("NewcomeGiftCtrl");

constexpr float ProgressLength = 540;

PropTipType SideFor(const RewardList& rewards) {
    return rewards.size() > 2 ? PropTipType::Right : PropTipType::Middle;
}

}  // namespace

void NewcomeGiftCtrl::ViewInit() {
    _giftBtn->onClick.Add({this, &NewcomeGiftCtrl::OnGiftBtnClick});
}

bool NewcomeGiftCtrl::IsShowNewcomeGift() {
    node->SetOn(User().IsInNewcomeGift());
    return node->IsOn();
}

void NewcomeGiftCtrl::UpdateNewcomeGiftCtrl() {
    if (!IsShowNewcomeGift()) return;
    const int won = User().NewcomeTotalLv, need = NewcomeGiftHelper::GetCurConfigMaxInt();
    _progressText->SetText(std::to_string(won) + "/" + std::to_string(need));
    // Back to the plain icon first; UpdateProgress swaps in the effect once the bar has finished
    // and is full.
    _giftIcon->SetOn(true);
    _giftEffect->SetOn(false);
    UpdateProgress(won, need);
}

void NewcomeGiftCtrl::UpdateProgress(int newNum, int maxNum) {
    // 3 wins of 5 move the bar from 0.4 to 0.6. The max prevents a division by zero, and
    // SetProgress clamps the negative start that 0 wins give.
    const float need = float(std::max(maxNum, 1)), from = float(newNum - 1) / need;
    SetProgress(from);
    TweenValue(this, from, float(newNum) / need, 0.75, {this, &NewcomeGiftCtrl::SetProgress})
        .Then(this, [this, isFull = newNum >= maxNum] {
            _giftIcon->SetOn(!isFull);
            _giftEffect->SetOn(isFull);
        });
}

void NewcomeGiftCtrl::SetProgress(float value) {
    // At 0.6 the inset is 540 * 0.4 = 216, which leaves 324 for the bar.
    _handle->SetInset({0, 0, ProgressLength * (1 - std::clamp(value, 0.f, 1.f)), 0});
    _handle->SetOn(value > 0.04f);  // narrower than its round ends
}

void NewcomeGiftCtrl::OnGiftBtnClick() {
    const RewardList rewards = NewcomeGiftHelper::GetCurConfigAward();
    RewardsTip::Open(_tipRoot, _giftBtn, rewards, "RewardTip/RewardsTipUp", SideFor(rewards));
    // Otherwise the timer of an earlier press would close the tip that has just opened.
    _autoClose.Kill();
    _autoClose = Wait(this, 3).Then(this, [this] { EffectMgr::CloseTip(_tipRoot); });
}

void NewcomeGiftCtrl::UpdateTipList() {
    const Ref<RewardsTip> tip = _tipRoot->GetBelow<RewardsTip>();
    if (!tip) return;
    const RewardList rewards = NewcomeGiftHelper::GetCurConfigAward();
    tip->SetPropTipType(SideFor(rewards));
    tip->ResetRewards(rewards);
}

void NewcomeGiftCtrl::CloseClicked() {
    _tipRoot->SetOn(false);
}
