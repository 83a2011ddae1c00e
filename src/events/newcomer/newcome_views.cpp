// Three welcome gifts for levels won: their button at home, the page that shows them, and the box that opens.
#include "core/log_help.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/newcomer/newcome_gift_helper.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "home/pages/home_icon.h"
#include "home/pages/home_view.h"
#include "inventory/prop_classify.h"
#include "rewards/open_gift_view.h"
#include "rewards/rewards_tip.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/breathing_effect.h"
#include "ui/widgets/progress_bar.h"

namespace {

using namespace NewcomeGiftHelper;

// Compares totals over all stages, so a later stage can count as reached while an earlier gift is
// still unclaimed.
bool IsReached(int stage) {
    return ReturnCurAllTotalLevel() >= GetAllMaxIntByIndex(stage);
}

// Capped at the goal: with goals of 3, 5 and 7 and a total of 9, the stages read 3/3, 8/8 and
// 9/15.
std::string ProgressOf(int stage) {
    const int needed = GetAllMaxIntByIndex(stage);
    return std::to_string(std::min(ReturnCurAllTotalLevel(), needed)) + "/" + std::to_string(needed);
}

// The box only shows: whoever opens it grants the rewards. `done` runs when they have landed.
void PopGiftBox(const RewardList& rewards, const Action& done) {
    const Ref<Node> popup = UIMgr::Instance->PopView("NewcomeGiftView", PopType::CloseAll, PopupStyle::BgFade);
    // The landing event below can't fire without a box, so `done` runs at once and its caller
    // isn't left waiting.
    if (!popup) return done();
    const Ref<OpenGiftView> gift = popup->Get<OpenGiftView>();
    constexpr const char* Boxes[Stages] = {"Gift/gift-green", "Gift/gift-blue", "Gift/gift-gold"};  // as on their page
    // The index has already moved past the granted gift, so index 1 picks green and index 3 picks
    // gold. The clamp turns index 0 into green.
    const std::string box = Boxes[std::clamp(User().NewcomeGiftIndex - 1, 0, Stages - 1)];  // the last one granted
    popup->Find("GiftBox/Box/Closed")->Get<Image>()->SetPicture(box);
    popup->Find("GiftBox/Box/Open")->Get<Image>()->SetPicture(box + "-open");
    gift->style = GiftStyle::Newcome;
    gift->IsAutoOpen = true;
    gift->SetRewards(rewards);
    gift->OnFlyCompletedEvent.Add(done);
}

// All gifts that are reached, in one box.
void ClaimGifts(const Action& done) {
    RewardList rewards;
    // Each grant spends wins, but ReturnCurAllTotalLevel adds the paid goals back, so the check
    // still holds for the next stage. With 9 wins and goals of 3, 5 and 7, stages 0 and 1 are
    // granted and the loop stops at stage 2, since 9 is less than 15.
    for (int stage = User().NewcomeGiftIndex; stage < Stages && IsReached(stage); stage++) {
        GetNewcomeGiftAwardByIndex(stage);
        if (User().NewcomeGiftIndex == stage) break;  // the table has nothing for it
        rewards = MergeRewards(rewards, GetConfigAwardByIndex(stage));
    }
    if (rewards.empty()) return done();
    PopGiftBox(rewards, done);
    // Reached only after a grant, which changes the stage and progress that the home button shows.
    JudgeIcon("NewComeButton");
}

// The box with the current gift, which is not claimed.
void AddCallBackInNewcomeGift(const Action& done) {
    // Empty after the last gift, because index 3 has no key in the table.
    const RewardList rewards = GetCurConfigAward();
    if (rewards.empty()) return done();
    PopGiftBox(rewards, done);
}

void RunFinalGift(const Action& done) {
    LogHelp::LogDebug(LogLabel::System, "MainTaskNewcomeFinalGift Run!!!");
    // The wait at the end holds a copy, so touches stay blocked beyond this function and nothing
    // can be pressed before the box is ready.
    const TouchBlock block = BlockTouches();
    ClaimGifts(done);
    Wait(UIMgr::Instance, 0).Then([block] {});  // until the box is set up, in the next frame
}

// Sets up its contents once, in StartInit: the three gifts first, then the buttons that fit the
// current stage, then the hint and the bar.
class HomeChallengeView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("ClaimGift", [] { ClaimGifts({}); });
        InitButton("PlayBtn", [this] {
            // Set before the level opens, so that this page leaves to the left while the level
            // comes in from the right.
            Style = PopupStyle::MoveOutLeft;
            HomeView::Instance->OpenLevel(PopType::CloseAll, PopupStyle::MoveInRight);
        });
        const int stage = User().NewcomeGiftIndex;
        for (int i = 0; i < Stages; i++) ShowGift(i, i < stage);
        const bool canClaim = stage < Stages && IsReached(stage);
        for (const char* each : {"ClaimGift", "ClaimTxt"}) node->Find(each)->SetOn(canClaim);
        for (const char* each : {"PlayBtn", "ShowTxt"}) node->Find(each)->SetOn(!canClaim);
        // With a total of 4 at stage 1 and goals of 3 and 5, the hint says 8 - 4 = 4. The result
        // is zero or less when the gift can be claimed, but the hint is hidden then.
        const int missing = GetAllMaxIntByIndex(std::min(stage, Stages - 1)) - ReturnCurAllTotalLevel();
        node->Find("ShowTxt")->Get<Text>()->SetKey("^newcomer_next", {std::to_string(missing)});
        // The bar spans all three gifts: 9 of 15 levels fill it to 60 percent. The min is needed
        // because wins can go beyond the last goal.
        const float done = std::min(float(GetTotalProgress()) / 100, 1.f);
        SetBarPercent(*node->Find("Progress/Handle"), done * 100);
        node->Find("Progress/Handle")->SetOn(done > 0);
    }

private:
    void ShowGift(int stage, bool isTaken) {
        const std::string number = std::to_string(stage + 1);
        const Ref<Node> label = node->Find("GiftTxt" + number), gift = node->Find("Gift" + number);
        label->Find("Text")->SetOn(!isTaken);
        label->Find("Text")->Get<Text>()->SetText(ProgressOf(stage));
        label->Find("GetIt")->SetOn(isTaken);
        // Marks each reached gift, not just the current one, since ClaimGifts takes them together.
        const bool isClaimable = !isTaken && IsReached(stage);
        gift->Find("Image_bg_Eff")->SetOn(isClaimable);
        if (isClaimable) gift->Get<BreathingEffect>()->StartBreathEffect();
        const Ref<Button> button = gift->Get<Button>();
        const PropTipType side = stage == Stages - 1 ? PropTipType::Right : PropTipType::Middle;
        // Captures the stage and not the rewards, so the table is read when the gift is pressed.
        button->onClick.Add({this, [gift, button, stage, side] {
                                 RewardsTip::Open(gift->Find("TipRoot"), button, GetConfigAwardByIndex(stage),
                                                  "RewardTip/RewardsTipDownSide", side);
                             }});
    }
};

// Shows the progress of the current stage or, once that is reached, the full label with a red
// point. OnEnable reads it all from the save again.
class NewComeButton final : public HomeIcon {
public:
    bool IsOpen() override { return User().IsInNewcomeGift(); }
    void OnPress() override { HomeView::Instance->Open({"HomeChallengeView"}); }

    void OnEnable() override {
        // Keeps the last stage's picture and goal when the index has reached 3.
        const int stage = std::min(User().NewcomeGiftIndex, Stages - 1);
        LogHelp::LogDebug(LogLabel::System, "DataManager.UserModule.NewcomeTotalLv:{}", User().NewcomeTotalLv);
        LogHelp::LogDebug(LogLabel::System, "maxlevel:{}", GetCurConfigAllMaxInt());
        const bool isFull = IsReached(stage);
        _icon->SetPicture("HomeChallenge/homechallenge_icon0" + std::to_string(stage + 1));
        node->Find("ShowFull")->SetOn(isFull);
        node->Find("GameObject/RedPoint")->SetOn(isFull);
        node->Find("ShowTxt")->SetOn(!isFull);
        node->Find("ShowTxt/Txt")->Get<Text>()->SetText(ProgressOf(stage));
        // Earlier stages count here too: right after a first gift of 3 levels, with 5 more to the
        // next, the bar already stands at 37 percent.
        const float done = float(GetCurProgress()) / 100;
        SetBarPercent(*node->Find("ShowTxt/progress"), done * 100);
        node->Find("ShowTxt/progress")->SetOn(done > 0);
        Run(DrawAttention(_icon, false));
    }

private:
    Part<Image> _icon{this, "Icon"};
};

const Registered<HomeChallengeView> HomeChallengeViewClass("HomeChallengeView");
const Registered<NewComeButton> NewComeButtonClass("NewComeButton");

// Never enabled: single gifts are claimed on their page.
const RegisterMainTask MainTaskNewcomeGift({EMainTaskType::NewcomeGift, [] { return false; },
                                            AddCallBackInNewcomeGift});
// Due as soon as the total covers all three goals, even if no gift has been claimed yet;
// RunFinalGift then puts all that are left in one box.
const RegisterMainTask MainTaskNewcomeFinalGift({EMainTaskType::NewcomeGiftFinal,
                                                 [] { return User().IsInNewcomeGift() && IsReached(Stages - 1); },
                                                 RunFinalGift});

}  // namespace
