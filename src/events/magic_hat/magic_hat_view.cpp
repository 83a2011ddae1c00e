/*
 * Opens, closes and resumes the magic hat screen. ReinvokeInOnEnable tells a fresh opening from a
 * return after an overlay, and ShowPopupStyle must run after it, since it uses up the flags set
 * for that opening. A fresh opening goes through InitMagicHatView, which reads the module's saved
 * state and shows either the start view or the round in its normal, joker or replay state. Popups
 * over the screen hide the girl and the hats, and ShowFigures brings them back.
 */
#include "events/magic_hat/magic_hat_view.h"

#include "core/log_help.h"
#include "core/sec_clock.h"
#include "engine/base/random.h"
#include "engine/scene/registered.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_popups.h"
#include "rewards/effect_mgr.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<MagicHatView> MagicHatViewClass("MagicHatView");

void CloseNode(Ref<Node> node) {
    // The node is switched off in the effect's callback; doing it here would cut the closing
    // animation short.
    EffectMgr::CloseViewEffect(node, {node.Get(), [node] { node->SetOn(false); }});
}

}  // namespace

void RestoreNode(Ref<Node> node) {
    // Tweens go first, since one still running would overwrite the scale and alpha set below.
    KillTweens(node);
    node->SetScale(1);
    node->SetAlpha(1);
    node->SetOn(true);
}

// --- Opening and closing

void MagicHatView::StartInit() {
    BaseView::StartInit();
    for (size_t i = 0; i < _magicHatItems.size(); i++) {
        // The node names count from 1, so index 0 is "MagicHat1".
        _magicHatItems[i] = node->Find("MagicHat" + std::to_string(i + 1))->Get<MagicHatItem>();
        _magicHatItems[i]->InitMagicHatItem(this);
    }
    InitButton("PlayBtn", [this] { StartMagicHat(TAMagicHatOpenType::Free); });
    InitButton("PayPlayBtn", [this] { BuyStartMagicHat(); });
    // Collecting and closing share one path: during a round ShowMagicRetain opens its popup,
    // otherwise it closes the screen.
    InitButton("ContinueBtn", [this] { ShowMagicRetain(); });
    InitButton("CloseBtn", [this] { ShowMagicRetain(); });
    InitButton("Help", [this] { PopJokerHelpView(); });
}

void MagicHatView::ReinvokeInOnEnable() {
    BaseView::ReinvokeInOnEnable();
    // The exchange yields the old value. It is false on a fresh opening, because OnDisable resets
    // _isOpen, and true when the screen is shown again without having been disabled.
    _isHide = std::exchange(_isOpen, true);
    if (_isHide) return ShowFigures();
    ShowMagicGirl();
    // After the joker was bought off, the hats still hold the state that the replay continues
    // from. InitMagicHatView would reset them, so it is skipped.
    if (!_isBuyJokerReturn) InitMagicHatView();
    _time->Start([] { return MagicHats().CheckTimeLeft(); });
}

void MagicHatView::ShowPopupStyle(bool) {
    _lampAni->Play("Ani_MHat_Lamp_loop");
    // A return from an overlay skips the opening effect. The exchange also clears the flag for the
    // next time.
    if (std::exchange(_isHide, false)) return;
    BaseView::ShowPopupStyle(false);
    // The flag is cleared here and not in ReinvokeInOnEnable, which reads it earlier in the same
    // opening.
    if (std::exchange(_isBuyJokerReturn, false)) Run(DelayShowJokerReturn());
}

void MagicHatView::HideInFade() {
    BaseView::HideInFade();
    HideFigures();
}

void MagicHatView::OnEnable() {
    SecClock::AddListener({this, &MagicHatView::OnSecond});
}

void MagicHatView::OnDisable() {
    SecClock::RemoveListener({this, &MagicHatView::OnSecond});
    _isOpen = false;
    for (const Ref<Node> part : {_guideTxt.Get(), _guideArrow.Get(), _sparks.Get(), _newStage.Get()})
        part->SetOn(false);
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        // The entries are empty until StartInit has filled them.
        if (hat) hat->HideGudieArrow();
    }
}

void MagicHatView::OnSecond() {
    MagicHats().CheckTimeLeft();  // the countdown is hidden during a round
}

// --- The start view, and resuming a round

void MagicHatView::InitMagicHatView() {
    const MagicHatModule& hats = MagicHats();
    MustBeJoker = false;
    InitFinishReward();
    _ladder->InitMagicHatLevelList(hats.MagicHatLevel);
    _pot->RewardListInit();
    LogHelp::LogDebug(LogLabel::MagicHat, "InitMagicHatView!!!!!");
    HideAllStartButton();
    // Must run before ShowWhichButton. It hides the close button during the tutorial, and
    // ShowWhichButton may turn it on again when there are no rewards to play for.
    ShowRoundButtons();
    if (!hats.IsInMagicHat) {
        LogHelp::LogDebug(LogLabel::MagicHat, "InitMagicHatView New MagicHatView!!!!!");
        WaitForStartView();
        ShowWhichButton();
        return;
    }
    LogHelp::LogDebug(LogLabel::MagicHat, "InitMagicHatView IsInMagicHat Resume!!!!!");
    if (hats.MagicState == MagicHatState::InJoker) {
        RusumeMagicHatInJoker();
    } else if (hats.MagicState == MagicHatState::Replay) {
        RusumeMagicHatInReplay();
    } else {
        ResumeMagicHatInNormal();
    }
}

void MagicHatView::ResumeMagicHatInNormal() {
    LogHelp::LogDebug(LogLabel::MagicHat, "ResumeMagicHatInNormal!!!!!");
    MagicHatModule& hats = MagicHats();
    ResumeShowStartView();
    // The tutorial covers levels 1 and 2. A round resumed at level 3 or higher is past it, so it
    // is marked as finished here, and the buttons are refreshed because they depend on that mark.
    if (!hats.IsFinishGuide) {
        if (hats.MagicHatLevel == 1) {
            ShowGuide1();
        } else if (hats.MagicHatLevel == 2) {
            ShowGuide2();
            PointAtHats();
        } else {
            hats.FinishGuide();
            ShowRoundButtons();
        }
    }
    // The last pick was won, but the screen closed before the grand prize had ended the round, so
    // the prize is played again.
    if (hats.MagicHatLevel > MagicHatModule::LastLevel) Run(FinishRewardAni());
}

void MagicHatView::RusumeMagicHatInJoker() {
    LogHelp::LogDebug(LogLabel::MagicHat, "RusumeMagicHatInJoker!!!!!");
    ResumeShowStartView();
    // The hat is drawn anew from the four, so after resuming the joker may sit in a different
    // place than before.
    _magicHatItems[size_t(LookRandom().Below(4))]->SetJokerState();
}

void MagicHatView::RusumeMagicHatInReplay() {
    LogHelp::LogDebug(LogLabel::MagicHat, "RusumeMagicHatInReplay!!!!!");
    ResumeShowStartView();
    _magicHatItems[size_t(LookRandom().Below(4))]->SetReplayState();
    ResetThreeMagicHat();
}

void MagicHatView::WaitForStartView() {
    HideAllMagicHat();
    _title->SetOn(false);
    // ShowStartView closes these nodes with effects, so switching them on is not enough: their
    // tweens, size and alpha are reset too.
    for (const Ref<Node> part : {Ref<Node>(_time->node), _showTxt.Get(), _introHat1.Get(), _introHat2.Get()})
        RestoreNode(part);
    // Replaces the layout that InitMagicHatView gave the ladder a moment earlier.
    _ladder->ShowPreview();
}

void MagicHatView::ShowStartView() {
    _showTxt->SetOn(false);
    for (const Ref<Node> hat : {_introHat1.Get(), _introHat2.Get()}) CloseNode(hat);
    Run(HideTimeShow());
}

Routine MagicHatView::HideTimeShow() {
    CloseNode(_time->node);
    // Gives the countdown time to close before the title pops in.
    co_await Seconds(0.8);
    _title->SetOn(true);
    EffectMgr::PopViewEffect(_title);
}

void MagicHatView::ResumeShowStartView() {
    // Jumps to the state that ShowStartView reaches by animation: the start view is gone and the
    // title is visible.
    for (const Ref<Node> part : {Ref<Node>(_time->node), _showTxt.Get(), _introHat1.Get(), _introHat2.Get()})
        part->SetOn(false);
    RestoreNode(_title);
    ResetMagicHatItemData();
    MagicHatToNormal();
    ResetAllMagicHatPos();
}

// --- Popups over it

void MagicHatView::ShowHat() {
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        hat->node->SetOn(true);
        if (!hat->IsJoker) hat->MagicHatItemAniIdle();
    }
}

void MagicHatView::HideAllMagicHat() {
    for (const Ref<MagicHatItem>& hat : _magicHatItems) hat->node->SetOn(false);
}

void MagicHatView::ShowMagicGirl() {
    _magicGril->node->SetOn(true);
    _magicGril->PlayIdleAni();
}

void MagicHatView::ShowFigures() {
    // The girl stands for all figures, since HideFigures switches them off together. If she is on,
    // there is nothing to bring back.
    if (_magicGril->node->IsOn()) return;
    ShowMagicGirl();
    if (MagicHats().IsInMagicHat) return ShowHat();
    for (const Ref<Node> hat : {_introHat1.Get(), _introHat2.Get()}) hat->SetOn(true);
}

void MagicHatView::HideFigures() {
    HideAllMagicHat();
    for (const Ref<Node> figure : {_magicGril->node, _introHat1.Get().Get(), _introHat2.Get().Get()})
        figure->SetOn(false);
}

void MagicHatView::ShowMagicRetain() {
    if (!MagicHats().IsInMagicHat) return OnCloseClicked();
    // The figures are hidden just when the popup did open. Otherwise the screen would stay empty,
    // with no popup to bring them back on closing.
    if (PopMagicRetain(PopType::Overlay, this)) HideFigures();
}

void MagicHatView::PopJokerHelpView() {
    if (PopJokerHelp(this)) HideFigures();
}

void MagicHatView::PopJokerView() {
    HideFigures();
    Style = PopupStyle::None;
    UIMgr::Instance->DestoryTopView(false);
    PopMagicClown(this);
}
