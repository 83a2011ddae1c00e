// Three welcome gifts for levels won: their button at home, the page that shows them, and the box that opens.
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/collect/newcome_gift_helper.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"
#include "home/home_icon.h"
#include "home/home_view.h"
#include "rewards/open_gift_view.h"
#include "rewards/rewards_tip.h"
#include "ui/main_task_controller.h"
#include "ui/ui_mgr.h"

namespace {

using namespace NewcomeGiftHelper;

UserModule& User() {
    return DataManager::Get<UserModule>();
}

// Both sides count from the first stage's start. If the stages took 3, 5 and 10 levels, the second
// would be reached at 8 wins, not 5.
bool IsReached(int stage) {
    return ReturnCurAllTotalLevel() >= GetAllMaxIntByIndex(stage);
}

std::string ProgressOf(int stage) {
    const int needed = GetAllMaxIntByIndex(stage);
    // Wins beyond the goal are cut off: 12 wins towards 8 read 8/8.
    return std::to_string(std::min(ReturnCurAllTotalLevel(), needed)) + "/" + std::to_string(needed);
}

// All gifts that are reached, in one box.
void OpenGifts(const Action& done) {
    std::vector<int> rewards;
    int end = User().NewcomeGiftIndex;
    // Adds up the gifts from the first untaken stage to the first unreached one. `end` stays one
    // past the last gift in the box.
    for (; end < Stages && IsReached(end); end++) rewards = GetAwardAdd(rewards, GetConfigAwardByIndex(end));
    if (rewards.empty()) return done();
    const Ref<Node> popup = UIMgr::Instance->PopView("NewcomeGiftView", PopType::CloseAll, PopupStyle::BgFade);
    if (!popup) return done();
    const Ref<OpenGiftView> gift = popup->Get<OpenGiftView>();
    gift->style = GiftStyle::Blue;
    gift->IsAutoOpen = true;
    gift->SetRewards(rewards);
    // `end` is captured as it was when the box was filled, so a stage reached later is not granted
    // unseen. The index is read on receipt, and granting moves it on, so a repeated event finds
    // nothing left to grant.
    gift->OnReceivedRewards.Add({[end] {
        for (int stage = User().NewcomeGiftIndex; stage < end; stage++) GetNewcomeGiftAwardByIndex(stage);
    }});
    // The icons are judged after the flight, when the index has already moved on.
    gift->OnFlyCompletedEvent.Add({[done] {
        JudgeIcons();
        done();
    }});
}

class HomeChallengeView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("ClaimGift", [] { OpenGifts({}); });
        InitButton("PlayBtn", [this] {
            Style = PopupStyle::MoveOutLeft;
            HomeView::Instance->OpenLevel(PopType::CloseAll, PopupStyle::MoveInRight);
        });
        const int stage = User().NewcomeGiftIndex;
        for (int i = 0; i < Stages; i++) ShowGift(i, i < stage);
        // The index equals Stages once the last gift is taken. It must be checked before
        // IsReached, and the min below keeps it in range.
        const bool canClaim = stage < Stages && IsReached(stage);
        for (const char* each : {"ClaimGift", "ClaimTxt"}) node->Find(each)->SetOn(canClaim);
        for (const char* each : {"PlayBtn", "ShowTxt"}) node->Find(each)->SetOn(!canClaim);
        const int missing = GetAllMaxIntByIndex(std::min(stage, Stages - 1)) - ReturnCurAllTotalLevel();
        // At a claimable stage `missing` is zero or less, but ShowTxt is switched off then.
        node->Find("ShowTxt")->Get<Text>()->SetKey("^newcomer_next", {std::to_string(missing)});
        // The total may exceed 100 per cent, hence the cap. At 25 per cent the bar is trimmed by
        // 884 * 0.75 = 663.
        const float done = std::min(float(GetTotalProgress()) / 100, 1.f);
        node->Find("Progress/Handle")->SetInset({0, 0, BarWidth * (1 - done), 0});
        node->Find("Progress/Handle")->SetOn(done > 0);
    }

private:
    static constexpr float BarWidth = 884;

    void ShowGift(int stage, bool isTaken) {
        const std::string number = std::to_string(stage + 1);
        const Ref<Node> label = node->Find("GiftTxt" + number), gift = node->Find("Gift" + number);
        label->Find("Text")->SetOn(!isTaken);
        label->Find("Text")->Get<Text>()->SetText(ProgressOf(stage));
        label->Find("GetIt")->SetOn(isTaken);
        // Lights up a gift that is reached but not yet taken.
        gift->Find("Image_bg_Eff")->SetOn(!isTaken && IsReached(stage));
        const Ref<Button> button = gift->Get<Button>();
        button->onClick.Add({this, [gift, button, stage] {
                                 RewardsTip::Open(gift->Find("TipRoot"), button, GetConfigAwardByIndex(stage),
                                                  "RewardTip/RewardsTipDown");
                             }});
    }
};

class NewComeButton final : public HomeIcon {
public:
    bool IsOpen() override { return User().IsInNewcomeGift(); }
    void OnPress() override { HomeView::Instance->Open({"HomeChallengeView"}); }

    void OnEnable() override {
        // Past the last stage the button goes on showing that one instead of asking for a fourth.
        const int stage = std::min(User().NewcomeGiftIndex, Stages - 1), needed = GetAllMaxIntByIndex(stage);
        const bool isFull = IsReached(stage);
        _icon->SetPicture("HomeChallenge/homechallenge_icon0" + std::to_string(stage + 1));
        node->Find("ShowFull")->SetOn(isFull);
        node->Find("GameObject/RedPoint")->SetOn(isFull);
        node->Find("ShowTxt")->SetOn(!isFull);
        node->Find("ShowTxt/Txt")->Get<Text>()->SetText(ProgressOf(stage));
        // Measures all wins against the sum up to this stage, so the bar does not start from zero
        // at a new stage. With 6 wins of 8 it is trimmed by 175 * 0.25 = 43.75.
        const float done = std::min(float(ReturnCurAllTotalLevel()) / float(std::max(needed, 1)), 1.f);
        node->Find("ShowTxt/progress")->SetInset({0, 3, BarWidth * (1 - done), 3});
        node->Find("ShowTxt/progress")->SetOn(done > 0);
        Run(DrawAttention(_icon));
    }

private:
    static constexpr float BarWidth = 175;
    Part<Image> _icon{this, "Icon"};
};

const Registered<HomeChallengeView> HomeChallengeViewClass("HomeChallengeView");
const Registered<NewComeButton> NewComeButtonClass("NewComeButton");

// Comes up by itself only when the last gift is reached. OpenGifts starts at the first untaken
// stage, so earlier gifts that were never claimed are in the same box.
const RegisterMainTask Final({EMainTaskType::NewcomeGiftFinal,
                              [] { return User().IsInNewcomeGift() && IsReached(Stages - 1); }, OpenGifts});

}  // namespace
