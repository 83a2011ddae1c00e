// Newcomer gifts popup: the three gifts, the progress towards them, and the claim button.
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/newcomer/newcome_gift_helper.h"
#include "events/newcomer/newcome_home.h"
#include "foundation/saves/user_module.h"
#include "home/pages/home_view.h"
#include "rewards/rewards_tip.h"
#include "ui/popups/base_view.h"
#include "ui/widgets/breathing_effect.h"
#include "ui/widgets/progress_bar.h"

namespace {

using namespace NewcomeGiftHelper;

// Fills itself once in StartInit from the saved stage and level count. It shows either the claim
// button with its text or the play button with the hint, depending on whether the current stage is
// reached.
class HomeChallengeView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("ClaimGift", [] { ClaimNewcomeGifts({}); });
        InitButton("PlayBtn", [this] { HomeView::Instance->SlideToLevel(*this); });
        const int stage = User().NewcomeGiftIndex;
        for (int i = 0; i < Stages; i++) ShowGift(i, i < stage);
        // The index equals Stages once the last gift is taken, and then there is nothing left to
        // claim.
        const bool canClaim = stage < Stages && IsStageReached(stage);
        for (Node* each : {&*_claimBtn, &*_claimText}) each->SetOn(canClaim);
        for (Node* each : {&*_playBtn, _hint->node}) each->SetOn(!canClaim);
        // Both numbers include the earlier stages. With goals of 3, 5 and 7, two wins into stage 1
        // give 8 - 5 = 3. The min keeps the stage valid after the last gift.
        const int missing = GetAllMaxIntByIndex(std::min(stage, Stages - 1)) - ReturnCurAllTotalLevel();
        _hint->SetKey("^newcomer_next", {std::to_string(missing)});
        // Measured against the last gift, not the current one: 5 of 15 levels give 33 percent, so
        // 0.33.
        const float done = std::min(float(GetTotalProgress()) / 100, 1.f);
        SetBarPercent(*_progress, done * 100);
        _progress->SetOn(done > 0);
    }

private:
    void ShowGift(int stage, bool isTaken) {
        const std::string number = std::to_string(stage + 1);
        const Ref<Node> label = node->Find("GiftTxt" + number), gift = node->Find("Gift" + number);
        label->Find("Text")->SetOn(!isTaken);
        label->Find("Text")->Get<Text>()->SetText(ProgressText(stage));
        label->Find("GetIt")->SetOn(isTaken);
        // Several gifts can be claimable at once: 8 levels at stage 0 reach the goals 3 and 8, so
        // the first two glow, and one press of the button claims both.
        const bool isClaimable = !isTaken && IsStageReached(stage);
        gift->Find("Image_bg_Eff")->SetOn(isClaimable);
        if (isClaimable) gift->Get<BreathingEffect>()->StartBreathEffect();
        const Ref<Button> button = gift->Get<Button>();
        const PropTipType side = stage == Stages - 1 ? PropTipType::Right : PropTipType::Middle;
        button->onClick.Add({this, [gift, button, stage, side] {
                                 RewardsTip::Open(gift->Find("TipRoot"), button, GetConfigAwardByIndex(stage),
                                                  "RewardTip/RewardsTipDownSide", side);
                             }});
    }

    Part<Node> _claimBtn{this, "ClaimGift"}, _claimText{this, "ClaimTxt"}, _playBtn{this, "PlayBtn"};
    Part<Node> _progress{this, "Progress/Handle"};
    Part<Text> _hint{this, "ShowTxt"};
};
const Registered<HomeChallengeView> HomeChallengeViewClass("HomeChallengeView");

}  // namespace
