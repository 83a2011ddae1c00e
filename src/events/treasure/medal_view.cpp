// The medal popup. Medals from garden rounds raise the medal level; that level's gold is granted once, at the top level
// or when the garden ends.
#include <algorithm>

#include "assets/sound_base.h"
#include "core/log_help.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/medal_btn.h"
#include "events/treasure/medal_conf.h"
#include "events/treasure/treasure_room.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/tables/config_mgr.h"
#include "home/pages/home_view.h"
#include "rewards/effect_mgr.h"
#include "rewards/got_rewards_effect.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/countdown.h"

namespace {

constexpr double MedalFillTime = 0.5;

int NewMedals() {  // won since this popup last counted them
    return Runtime().GetRunMedal();
}

// Gold for the current medal level, or for a later one: 1 gives the next level's. A level without
// a row gives 0.
int Gold(int levelsAbove = 0) {
    return ConfigMgr::Get<MedalConf>().ReturnGoldNumInReawrd(Garden().MedalAwardLevel + levelsAbove);
}

void InitMedalBtn() {
    if (MedalBtn::Instance) MedalBtn::Instance->InitProgress();
}

// RaiseMedal decides whether the medals suffice. After a raise the icon is redrawn, since its
// picture and its need both depend on the level.
bool TryUpgrade() {
    if (!Garden().RaiseMedal()) return false;
    InitMedalBtn();
    return true;
}

// On opening, InitProgress draws the state before the new medals, and once the popup is fully
// shown JudgeLevelUp counts them up. An upgrade changes the saved data first and the display
// later: clip events empty the bar, swap the medal and count up what is left. A claim plays its
// own clip, and GetAwardAniEvent shows the gold and closes the popup.
class MedalView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("Continue", [this] { OnClickContinue(); });
        InitButton("Bg/Close", [this] { OnCloseClicked(); });
        InitButton("Bg/Help", ShowHelpView);
        InitButton("Bg/Progress/NextMedal", [this] { onGiftBtnClick(); });
        OnBlackClicked = {this, [this] {
                              OnCloseClicked();
                              return true;
                          }};
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        if (std::exchange(_isOpen, true)) return;  // shown again after the help popup
        _medalAni->Play("Ani_Medal_Idle");
        InitProgress();
        TimeEndInit();
        _medalImg->Run(LigthEffect());
    }
    void OnDisable() override { _isOpen = false; }

    // A request to hide is not passed on to the base class; the showing style is.
    void ShowPopupStyle(bool isHide) override {
        if (!isHide) BaseView::ShowPopupStyle(false);
    }
    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        // Waits for the popup to be fully shown, so that the player sees the whole count-up.
        JudgeLevelUp();
    }

    void FreezeOperation() override { _nextMedalBtn->interactable = false; }
    void RecoverOperation() override { _nextMedalBtn->interactable = true; }

    void OnCloseClicked() override {
        // Keeps the popup open while a level-up or a claim is playing.
        if (IsFreeze()) return;
        // After the end, closing also claims the reward. If the claim succeeds, GetAwardAniEvent
        // closes the popup later, when the clip gets there.
        if (Garden().IsTreasureTimeEnd()) OnClickContinue();
        BaseView::OnCloseClicked();  // does nothing if the claim has frozen the popup
    }

    // --- Clip events
    void AniEventStart() {
        if (Garden().IsMedalLevelMax()) return;
        // The level has already been raised, so this is the new level's need. Until now the field
        // kept the old one, against which the bar was filled.
        _needMedalNum = Garden().MedalNeed();
        ShowNumber(0);
        SoundBase::Play("game_stars_fall");
    }
    void AniEvenInMedal() {
        ShowMedal();
        if (Garden().IsMedalLevelMax()) ShowClaim();
    }
    void AniEvenFinished() {
        // The top level has no bar to count up, so the popup is released at once.
        if (Garden().IsMedalLevelMax()) return ChangeViewState(ViewState::Normal);
        // Counts what is left after paying. If 12 medals paid for one upgrade costing 10, the bar
        // first fills to 10/10, then restarts here at 0 and climbs to 2.
        CountUp(0, GiftBagModule::Medals()).Then(this, [this] {
            ChangeViewState(ViewState::Normal);
            // The time may have run out while the popup was frozen, so the end is checked again
            // here.
            if (ShowClaimIfOver()) LogHelp::LogDebug(LogLabel::Treasure, "IsTreasureTimeEnd");
        });
    }
    void GetAwardAniEvent() {
        // Must come before the close at the bottom, which does nothing on a frozen popup.
        ChangeViewState(ViewState::Normal);
        GotRewardsEffect::Instance->MainShowRewards(Gold(), {}, GotRewardsEffect::Instance->GetRewardMedalRewardsPos());
        InitMedalBtn();
        // The closing popup is scheduled before this one closes. TreasureRoom::WaitForEnd then
        // sees a pending view throughout the pause between the two and does not report the end too
        // early.
        if (Garden().IsTreasureTimeEnd()) {
            HomeView::Instance->UIMoveIn();
            TreasureRoom::Instance->PopFinishViewSoon();
        }
        // Calls the base version directly, as this class's own override would try to claim again.
        BaseView::OnCloseClicked();
    }

    // Unused by the game: it upgrades without spending the medals.
    void UpdateProgress() {
        ShowMedal();
        if (Garden().IsMedalLevelMax()) return _progress->SetOn(false);
        _needMedalNum = Garden().MedalNeed();
        CountUp(0, GiftBagModule::Medals()).Then(this, [this] {
            if (GiftBagModule::Medals() < _needMedalNum) return;
            Garden().MedalLevelUp();
            UpdateProgress();
        });
    }

private:
    static void ShowHelpView() { UIMgr::Instance->PopView("HelpTreasure", PopType::Overlay, PopupStyle::None); }

    // --- Levels

    void InitProgress() {
        const GiftBagModule& garden = Garden();
        // Read before TryUpgrade below, so that the bar still refers to the level the player last
        // saw.
        _needMedalNum = garden.MedalNeed();
        _progress->SetOn(true);
        _continue->SetOn(false);
        _received->SetOn(garden.IsGetMedalRewards);
        ShowMedal();
        // The top level has no next need to show, only the reward.
        if (garden.IsMedalLevelMax()) return ShowClaim();
        // The new medals are left out here; JudgeLevelUp adds them once the popup has appeared.
        if (NewMedals() > 0) {
            LogHelp::LogDebug(LogLabel::Treasure, "Fisrt RunMedal>0");
            return ShowNumber(float(OldMedals()));
        }
        LogHelp::LogDebug(LogLabel::Treasure, "ShowNowLevel!!");
        ShowNumber(float(garden.Medals()));
        // Nothing new was won, yet the medals held may still pay for a level. The clip then plays
        // straight away, without a count-up.
        if (TryUpgrade()) {
            _medalAni->Play("Ani_Medal_Upgrade");
        } else {
            ShowClaimIfOver();
        }
    }

    // Medals are spent on all upgrades before the animation plays.
    void JudgeLevelUp() {
        // Both counts must be read before the next steps: OldMedals subtracts the run medals,
        // which are about to be cleared, and an upgrade spends the held ones. With 8 held and 3
        // new, start is 5.
        const int start = OldMedals(), held = GiftBagModule::Medals();
        const int won = NewMedals();
        // Cleared in every case, so that reopening the popup does not replay the same medals.
        Runtime().ClearRunMedal();
        if (won < 1 || Garden().IsMedalLevelMax()) {
            ShowClaimIfOver();
        } else if (TryUpgrade()) {
            ChangeViewState(ViewState::Freeze);
            // The field still holds the old level's need, although the level has already risen.
            // With a start of 5 and a need of 10, the bar runs from 5 to 10 and the clip then
            // takes over; a start above the need is capped to it.
            CountUp(std::min(start, _needMedalNum), _needMedalNum).Then(this, [this] {
                // The popup may have been disabled during the count-up.
                if (_isOpen) _medalAni->Play("Ani_Medal_Upgrade");
            });
        } else {
            LogHelp::LogDebug(LogLabel::Treasure, "oldMedalNum: {} _curMedalNum: {}", start, held);
            CountUp(start, held).Then(this, [this] { ShowClaimIfOver(); });
        }
    }

    // After an upgrade fewer medals may be held than were won: 2 held and 5 won would give -3, so
    // the result stops at 0.
    static int OldMedals() { return std::max(GiftBagModule::Medals() - NewMedals(), 0); }
    // Takes the same time for any distance. Callers chain their next step to the returned tween.
    Tween CountUp(int from, int to) {
        return TweenValue(this, from, to, MedalFillTime, {this, &MedalView::ShowNumber});
    }

    void ShowMedal() {
        const int level = Garden().MedalAwardLevel;
        for (const Ref<Image>& medal : {_medalImg.Get(), _medalAddImg.Get()}) {
            medal->SetPicture("Medal/medal_icon_00" + std::to_string(level));
        }
        // Past the top level there is no next medal, so its picture is left alone.
        if (!Garden().IsMedalLevelMax()) {
            _nextMedal->SetPicture("Medal/medal_icon_10" + std::to_string(level + 1));
        }
        _goldText->SetText(std::to_string(Gold()));
    }
    // Also called with the fractions of a running tween: 3.9 of 10 fills 0.39 of the bar but reads
    // 3/10. The bar stops at full, and a need of 0 divides by 1.
    void ShowNumber(float medals) {
        _progressImg->fields.fill.amount = std::min(medals / float(std::max(_needMedalNum, 1)), 1.f);
        _progressText->SetText(fmt::format("{}/{}", int(medals), _needMedalNum));
    }

    void onGiftBtnClick() {
        // Previews the gold of the next level, not of the one reached.
        _preCoinNum->SetText(std::to_string(Gold(1)));
        EffectMgr::OpenTip(_preCoins, _nextMedalBtn);
    }

    // --- The award

    void ShowClaim() {
        _progress->SetOn(false);
        _continue->SetOn(!Garden().IsGetMedalRewards);
    }
    // Tells the caller whether the garden's time is over. Before that the progress bar stays.
    bool ShowClaimIfOver() {
        if (!Garden().IsTreasureTimeEnd()) return false;
        ShowClaim();
        return true;
    }

    void OnClickContinue() {
        // Without a successful claim the popup stays as it is.
        if (!Garden().GetMedalRewardsed()) return;
        // Lasts until GetAwardAniEvent, so that the popup cannot be closed halfway through the
        // clip.
        ChangeViewState(ViewState::Freeze);
        KillTweens(this);  // a running count-up would unfreeze the popup
        // The level may have been raised without its picture having been swapped yet, because a
        // clip event does that later. Redrawing shows the medal that the gold belongs to.
        ShowMedal();
        ShowClaim();
        _rewardNum->SetText(std::to_string(Gold()));
        _medalAni->Play("Ani_MedalJump");
    }

    // --- Time

    void TimeEndInit() {
        const bool isOver = Garden().IsTreasureTimeEnd();
        _time->node->SetOn(!isOver);
        if (!isOver) _time->Start([] { return Garden().TimeLeft(); }, {this, &MedalView::OnTimeEnd});
    }
    // The time can run out while the popup is open; the bar then gives way to the claim button on
    // the spot.
    void OnTimeEnd() {
        _time->node->SetOn(false);
        ShowClaim();
    }

    Routine LigthEffect() {
        const Delegate<void(float)> move(this, [this](float at) { _medalImg->fields.shine = at; });
        while (true) {
            // Longer than the 1.5 second sweep, so two sweeps do not overlap.
            co_await Seconds(5);
            // Read anew on each pass, so that an upgrade changes the shine from the next sweep on.
            const int level = Garden().MedalAwardLevel;
            _medalImg->fields.shineStrength = level >= 5 ? 0.8f : level == 4 ? 0.6f : 0.5f;
            TweenValue(_medalImg.Get(), -0.2, 1.2, 1.5, move);  // starts and ends just outside the picture
        }
    }

    Part<Image> _medalImg{this, "Medal"}, _medalAddImg{this, "Medal/MedalAdd"};
    Part<Image> _progressImg{this, "Bg/Progress/ProgressIn"}, _nextMedal{this, "Bg/Progress/NextMedal"};
    Part<Text> _progressText{this, "Bg/Progress/Num"}, _goldText{this, "Bg/Award/GoldNum"};
    Part<Text> _preCoinNum{this, "Bg/Progress/NextMedal/PreCoins/GoldNum"}, _rewardNum{this, "Rewards/Num"};
    Part<Node> _progress{this, "Bg/Progress"}, _continue{this, "Continue"}, _received{this, "Received"};
    Part<Node> _preCoins{this, "Bg/Progress/NextMedal/PreCoins"};
    Part<Countdown> _time{this, "Bg/Time"};
    Part<Button> _nextMedalBtn{this, "Bg/Progress/NextMedal"};
    Part<Animator> _medalAni{this, ""};
    int _needMedalNum = 0;  // for the displayed level
    bool _isOpen = false;
};

const Registered<MedalView> MedalViewClass("MedalView");
// Clip events find the methods through these strings, so a changed spelling must be changed in the
// clips too.
const Operation<MedalView> MedalViewOperations[] = {{"AniEventStart", &MedalView::AniEventStart},
                                                    {"AniEvenInMedal", &MedalView::AniEvenInMedal},
                                                    {"AniEvenFinished", &MedalView::AniEvenFinished},
                                                    {"GetAwardAniEvent", &MedalView::GetAwardAniEvent}};

}  // namespace
