// MagicHatView: the flow of a round, with its start, the picks, the grand prize and the tutorial.
#include "assets/sound_base.h"
#include "core/list_ex.h"
#include "core/log_help.h"
#include "engine/text/text.h"
#include "events/magic_hat/magic_hat_helper.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_hat_rewards_module.h"
#include "events/magic_hat/magic_hat_view.h"
#include "events/magic_hat/magic_popups.h"
#include "rewards/effect_mgr.h"
#include "services/ads/ads_module.h"
#include "ui/popups/ui_mgr.h"

namespace {

// The reward string is parsed again on each call. When the list holds fewer entries than index + 1
// the hat is left as it was, so a short list is not read past its end.
void GiveOtherReward(MagicHatItem& hat, size_t index) {
    const RewardList others = ParseRewards(MagicHats().OtherThreeRewards);
    if (index < others.size()) hat.SetMagicHatProp(others[index].id, others[index].count);
}

}  // namespace

// --- Buttons

void MagicHatView::ShowWhichButton() {
    constexpr float BesideVideo = 269;
    MagicHatModule& hats = MagicHats();
    // This return comes before any start button is switched on. InitMagicHatView has hidden them
    // all just before, so closing is what remains.
    if (!MagicHatHelper::HasRewards()) return _closeBtn->SetOn(true);  // don't sell a round that can't be played
    if (!hats.IsFinishGuide) {
        NudgeArrow(_guideArrowStart);
        hats.HaveFreeReplay();
    }
    // The free start replaces both other offers. The video and coin buttons stay off, as
    // HideAllStartButton left them.
    if (!hats.IsFinishGuide || hats.OldPlayerFreeOpen) return _freestartBtn->SetOn(true);
    const bool hasVideo = Ads().Limit(FreeVideo::MagicHat) != 0;
    _adsPlayBtn->SetOn(hasVideo);
    _payplayBtn->SetOn(true);
    // With a video on offer the coin button moves aside to x = 269; without one it stands in the
    // middle at 0.
    _payplayBtn->SetX(hasVideo ? BesideVideo : 0);
}

void MagicHatView::HideAllStartButton() {
    for (const Ref<Node> part : {_freestartBtn.Get(), _payplayBtn.Get(), _adsPlayBtn.Get(), _guideArrowStart.Get()}) {
        part->SetOn(false);
    }
}

void MagicHatView::ShowRoundButtons() {
    const MagicHatModule& hats = MagicHats();
    _helpBtn->SetOn(hats.IsFinishGuide);
    _closeBtn->SetOn(hats.IsFinishGuide);
    // At level 1 nothing has been won yet, so collecting appears from level 2 on, and not before
    // the tutorial is finished.
    _collectBtn->SetOn(hats.IsFinishGuide && hats.IsInMagicHat && hats.MagicHatLevel > 1);
}

// --- The start

void MagicHatView::BuyStartMagicHat() {
    // A payment that fails leaves the round unstarted and takes the player to the shop instead.
    if (MagicHats().PayStart()) return StartMagicHat(TAMagicHatOpenType::Coins);
    Style = PopupStyle::None;
    UIMgr::Instance->PopShopView();
}

void MagicHatView::StartMagicHat(TAMagicHatOpenType type) {
    LogHelp::LogDebug(LogLabel::MagicHat, "StartMagicHat!!!!");
    MagicHatModule& hats = MagicHats();
    // The module starts the round, and the first pick and the start are recorded, before any node
    // is touched. The round therefore exists even when the check below skips the visible part.
    hats.StarNewMagicHat();
    InitMagicHatProp();
    hats.CountStart(type);
    if (!node->IsActive()) return;  // an ad ended after the screen closed; the round resumes later
    _getPropNum = 0;
    HideAllStartButton();
    ShowStartView();
    ResetMagicHatItemData();
    MagicHatToNormal();
    // ShowPreview left the ladder scrolled to its top end, so it is laid out for level 1 again
    // before the clip plays.
    _ladder->InitMagicHatLevelList(1);
    _magicListAni->Play("MagicListSplash");
    AllMagicHatMoveIN();
}

// Whether the pick is the joker is settled before any hat is tapped.
void MagicHatView::InitMagicHatProp() {
    MustBeJoker = MagicHats().DrawLevel();
}

// --- A pick

// The closed hats get the other rewards from left to right. The one at index `joker` (-1 for no joker) gets the joker.
void MagicHatView::FillClosedHats(int joker) {
    // Counts closed hats, not positions on the screen. With the second hat open and joker = 1, the
    // first hat gets others[0], the third gets the joker and the fourth gets others[2]; others[1]
    // goes unused. With -1 the index matches no hat, so all closed hats get rewards.
    int index = 0;
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        if (hat->IsOpen) continue;
        if (index == joker) {
            hat->IsJoker = true;
        } else {
            GiveOtherReward(*hat, size_t(index));
        }
        index++;
    }
}

void MagicHatView::SetTwoRewardAndJoker() {
    // Below(3) gives 0 to 2, one index for each of the three hats that are still closed after a
    // pick.
    FillClosedHats(LookRandom().Below(3));
}

void MagicHatView::ResetThreeRewwards() {
    std::vector<Ref<MagicHatItem>> hats = OtherHats();
    // Shuffling the hats instead of the rewards is enough: the rewards are still handed out from
    // index 0, but to hats in random order.
    ListEx::Shuffle(RewardRandom(), hats);
    for (size_t i = 0; i < hats.size(); i++) GiveOtherReward(*hats[i], i);
}

void MagicHatView::ShowOtherReward() {
    for (const Ref<MagicHatItem>& hat : _magicHatItems) hat->OnlyShowReward();
}

void MagicHatView::PlayGirlWave2() {
    constexpr int EasyLevels = 3, PicksPerCheer = 3;
    // Up to level 3 the girl cheers on every call and nothing is counted. Above that, three calls
    // make one cheer: the count goes 1, 2 and returns, then 3 cheers and restarts at 0. When
    // IsInGameCurProp is true she cheers at once and the count keeps its value.
    if (MagicHats().MagicHatLevel > EasyLevels) {
        _getPropNum++;
        if (!MagicHatHelper::IsInGameCurProp()) {
            if (_getPropNum < PicksPerCheer) return;
            _getPropNum = 0;
        }
    }
    _magicGril->PlayWave2Ani();
}

void MagicHatView::OnRewardArrived(PropID id, Point position) {
    // Must come first. It adds the reward of the current level, which StartNewRoundMagicHat raises
    // further down, and the pot tile reads its total from this saved data.
    MagicHatRewards().SaveRewardsInDic();
    SoundBase::Play("game_stars_fall");
    ShowMagicSparks(position);
    _pot->RewardsListTurnToShow(id);
    HideAllProp();
    StartNewRoundMagicHat();
    // The level has been raised by now. After a win on the last level no new hats come in, because
    // StartNewRoundMagicHat has started the grand prize.
    if (MagicHats().MagicHatLevel <= MagicHatModule::LastLevel) Run(AllPropJumpIn());
}

void MagicHatView::ShowMagicSparks(Point position) {
    _sparks->SetOn(false);  // an effect plays when it is switched on
    _sparks->SetWorldPosition(position);
    _sparks->SetOn(true);
}

void MagicHatView::StartNewRoundMagicHat() {
    LogHelp::LogDebug(LogLabel::MagicHat, "StartNewRoundMagicHat!!!!");
    MagicHatModule& hats = MagicHats();
    hats.ChangeMagicState(MagicHatState::Normal);
    ResetMagicHatItemData();
    // The checks below need the new level, so the level goes up first. A win at level 1 makes it 2
    // and shows the second tutorial text; a win at level 30 makes it 31, which starts the grand
    // prize instead of drawing another pick.
    ShowMagicLevelUp();
    if (!hats.IsFinishGuide && hats.MagicHatLevel == 2) ShowGuide2();
    if (hats.MagicHatLevel <= MagicHatModule::LastLevel) {
        InitMagicHatProp();
    } else {
        Run(FinishRewardAni());
    }
}

void MagicHatView::ShowMagicLevelUp() {
    MagicHatModule& hats = MagicHats();
    // The buttons and the ladder both work from the raised level: the collect button appears on
    // reaching level 2, and LevelUp expects the level being entered.
    hats.MagicLevelAdd();
    ShowRoundButtons();
    _ladder->LevelUp(hats.MagicHatLevel);
    if (hats.MagicHatLevel <= MagicHatModule::LastLevel) _lampAni->Play("Ani_MHat_Lamp_lift");
}

// --- The grand prize

void MagicHatView::InitFinishReward() {
    // Puts the prize back to its look before FinishRewardAni, which switches the ribbons on, so
    // that a later opening of the screen starts without them.
    _finishAni->Sample("Ani_MHat_Imageroot");
    _finishLabel->SetOn(true);
    for (const Ref<Node> ribbon : {_ribbon.Get(), _ribbon1.Get()}) ribbon->SetOn(false);
}

Routine MagicHatView::FinishRewardAni() {
    // Held as a local so that touches stay blocked through all the waits, 4.5 seconds in total,
    // until the round has been closed. ResumeMagicHatInNormal runs this routine again if the
    // player left before that.
    const InputBlock block = Block(Input::Touches);
    co_await Seconds(1);
    _finishAni->Play("Ani_MHat_Imageroot");
    SoundBase::Play("build_open_gift");
    TableMoveOut();
    co_await Seconds(1);
    _magicGril->PlayWave2Ani();
    for (const Ref<Node> ribbon : {_ribbon.Get(), _ribbon1.Get()}) ribbon->SetOn(true);
    _finishRays->Play("FX_Func_UIBtnEffectLegecy");
    co_await Seconds(2.5);
    HideFigures();
    CloseMagicHatWithReward(true);
}

// --- The tutorial for the first two picks

void MagicHatView::ShowGuideText(const char* key) {
    _guideLabel->SetKey(key);
    // HideGuide ends with this node switched off. It is turned on at full size and alpha before
    // the pop effect starts.
    RestoreNode(_guideTxt);
    EffectMgr::PopViewEffect(_guideTxt);
}

void MagicHatView::PointAtHats() {
    for (const Ref<MagicHatItem>& hat : _magicHatItems) hat->ShowGuideArrowAni();
}

void MagicHatView::ShowGuide1() {
    ShowGuideText("^hattreasures_guide01");
    PointAtHats();
}

void MagicHatView::ShowGuide2() {
    ShowGuideText("^hattreasures_guide02");
    NudgeArrow(_guideArrow);
}

void MagicHatView::HideGuide() {
    // The text is switched off in the callback, after its closing effect, while the arrows
    // disappear at once.
    EffectMgr::CloseViewEffect(_guideTxt, {this, [this] { _guideTxt->SetOn(false); }});
    for (const Ref<MagicHatItem>& hat : _magicHatItems) hat->HideGudieArrow();
    _guideArrow->SetOn(false);
}
