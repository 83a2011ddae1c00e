/*
 * Claims the newcomer gifts and presents them on the home screen. ClaimNewcomeGifts first grants
 * the reached stages through NewcomeGiftHelper and then opens one box with the merged rewards. The
 * home button shows the progress and opens HomeChallengeView, while a main task claims whatever is
 * left once the last goal is reached.
 */
#include "events/newcomer/newcome_home.h"

#include "core/log_help.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/newcomer/newcome_gift_helper.h"
#include "foundation/saves/user_module.h"
#include "home/pages/home_icon.h"
#include "home/pages/home_view.h"
#include "rewards/open_gift_view.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/progress_bar.h"

namespace {

using namespace NewcomeGiftHelper;

// Only presents the rewards; the caller grants them. `done` runs when they have landed.
void PopGiftBox(const RewardList& rewards, const Action& done) {
    const auto gift = UIMgr::Instance->Open<OpenGiftView>("NewcomeGiftView", PopType::CloseAll, PopupStyle::BgFade);
    // Without a box no landing event will come, so `done` has to run here.
    if (!gift) return done();
    // The same boxes that HomeChallengeView shows for the stages.
    constexpr const char* Boxes[Stages] = {"Gift/gift-green", "Gift/gift-blue", "Gift/gift-gold"};
    // Granting has already moved the index on: after stages 0 and 1 are claimed together it is 2,
    // which picks the blue box. The clamp covers index 0, when nothing has been granted yet.
    const std::string box = Boxes[std::clamp(User().NewcomeGiftIndex - 1, 0, Stages - 1)];  // the last one granted
    gift->node->Find("GiftBox/Box/Closed")->Get<Image>()->SetPicture(box);
    gift->node->Find("GiftBox/Box/Open")->Get<Image>()->SetPicture(box + "-open");
    gift->style = GiftStyle::Newcome;
    gift->IsAutoOpen = true;
    gift->SetRewards(rewards);
    gift->OnFlyCompletedEvent.Add(done);
}

// Presents the current gift without claiming it.
void AddCallBackInNewcomeGift(const Action& done) {
    const RewardList rewards = GetCurConfigAward();
    if (rewards.empty()) return done();
    PopGiftBox(rewards, done);
}

void RunFinalGift(const Action& done) {
    // The wait below holds a copy, which keeps touches blocked after this function returns.
    const InputBlock block = Block(Input::Touches);
    ClaimNewcomeGifts(done);
    Wait(UIMgr::Instance, 0).Then([block] {});  // until the box is set up, in the next frame
}

class NewComeButton final : public HomeIcon {
public:
    bool IsOpen() override { return User().IsInNewcomeGift(); }
    void OnPress() override { HomeView::Instance->Open({"HomeChallengeView"}); }

    void OnEnable() override {
        // The index is 3 after the last gift, but the goals stop at stage 2.
        const int stage = std::min(User().NewcomeGiftIndex, Stages - 1);
        LogHelp::LogDebug(LogLabel::System, "DataManager.UserModule.NewcomeTotalLv:{}", User().NewcomeTotalLv);
        LogHelp::LogDebug(LogLabel::System, "maxlevel:{}", GetCurConfigAllMaxInt());
        const bool isFull = IsStageReached(stage);
        _icon->SetPicture("HomeChallenge/homechallenge_icon0" + std::to_string(stage + 1));
        _fullLabel->SetOn(isFull);
        _redPoint->SetOn(isFull);
        _label->SetOn(!isFull);
        _progressText->SetText(ProgressText(stage));
        // Whole percent of the goal including earlier stages: 5 of 8 gives 62, and less than 1
        // percent hides the bar.
        const float done = float(GetCurProgress()) / 100;
        SetBarPercent(*_progress, done * 100);
        _progress->SetOn(done > 0);
        Run(DrawAttention(_icon, false));
    }

private:
    Part<Image> _icon{this, "Icon"};
    Part<Node> _fullLabel{this, "ShowFull"}, _redPoint{this, "GameObject/RedPoint"};
    Part<Node> _label{this, "ShowTxt"}, _progress{this, "ShowTxt/progress"};
    Part<Text> _progressText{this, "ShowTxt/Txt"};
};

const Registered<NewComeButton> NewComeButtonClass("NewComeButton");

// Never enabled: single gifts are claimed in HomeChallengeView.
const RegisterMainTask MainTaskNewcomeGift({EMainTaskType::NewcomeGift, [] { return false; },
                                            AddCallBackInNewcomeGift});
// Compares totals over all stages, so earlier gifts may still be unclaimed; ClaimNewcomeGifts then
// grants them together.
const RegisterMainTask MainTaskNewcomeFinalGift({EMainTaskType::NewcomeGiftFinal,
                                                 [] { return User().IsInNewcomeGift() && IsStageReached(Stages - 1); },
                                                 RunFinalGift});

}  // namespace

void ClaimNewcomeGifts(const Action& done) {
    RewardList rewards;
    // With goals of 3, 5 and 7 and 15 wins at stage 0, the loop spends 3, 5 and 7 and leaves the
    // index at 3. The total stays 15 between the steps, because goals already paid are added back.
    for (int stage = User().NewcomeGiftIndex; stage < Stages && IsStageReached(stage); stage++) {
        GetNewcomeGiftAwardByIndex(stage);
        if (User().NewcomeGiftIndex == stage) break;  // the table has nothing for it
        // Merged only after the index has moved, so the box never shows a gift that wasn't
        // granted.
        rewards = MergeRewards(rewards, GetConfigAwardByIndex(stage));
    }
    JudgeIcon("NewComeButton");
    if (rewards.empty()) return done();
    PopGiftBox(rewards, done);
}
