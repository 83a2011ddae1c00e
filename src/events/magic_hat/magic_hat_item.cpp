#include "events/magic_hat/magic_hat_item.h"

#include <fmt/format.h>

#include "assets/res_mgr.h"
#include "assets/sound_base.h"
#include "core/log_help.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/scene/signal.h"
#include "events/magic_hat/magic_hat_helper.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_hat_view.h"
#include "events/magic_hat/magic_prop_view.h"
#include "rewards/effect_mgr.h"

namespace {

const Registered<MagicHatItem> MagicHatItemClass("MagicHatItem");
const Operation<MagicHatItem> MagicHatItemOperations[] = {{"ShowWhichEar", &MagicHatItem::ShowEar},
                                                          {"HideWhichEar", &MagicHatItem::HideWhichEar},
                                                          {"PlayJumpInSound", &MagicHatItem::PlayJumpInSound},
                                                          {"PlayMoveSound", &MagicHatItem::PlayMoveSound},
                                                          {"MoveRightCallBack", &MagicHatItem::SetNormalState}};

// Starts a looping clip at an event of the clip that leads into it.
template <const char* Loop>
class LoopPlayer final : public Component {
public:
    void Play() { node->Get<Clips>()->Play(Loop); }
};
constexpr char EffLoop[] = "Ani_MHat_Eff_Loop", JokerLoop[] = "Ani_MHat_Joker_Loop", LampLoop[] = "Ani_MHat_Lamp_loop";
constexpr char HatLoop[] = "Ani_MHat_Idle";
const Registered<LoopPlayer<EffLoop>> MagicHatItemEff("MagicHatItemEff");
const Registered<LoopPlayer<JokerLoop>> MagicHatItemJoker("MagicHatItemJoker");
const Registered<LoopPlayer<LampLoop>> MagicHatLamp("MagicHatLamp");
const Registered<LoopPlayer<HatLoop>> JokerPopViewAniHelp("JokerPopViewAniHelp");
const Operation<LoopPlayer<EffLoop>> EffIdle("EffIdleAni", &LoopPlayer<EffLoop>::Play);
const Operation<LoopPlayer<JokerLoop>> JokerIdle("JokerIdleAni", &LoopPlayer<JokerLoop>::Play);
const Operation<LoopPlayer<LampLoop>> LampIdle("PlayLoopAni", &LoopPlayer<LampLoop>::Play);
const Operation<LoopPlayer<HatLoop>> HatIdle("MagicHatItemAniIdle", &LoopPlayer<HatLoop>::Play);

constexpr int GoldEarLevel = 21;
constexpr float Grey = 0.45f;
constexpr double PopTime = 0.33;  // until something comes out of a hat, or is back in it

Routine BlockWhilePlaying(Ref<Clips> clips) {
    const InputBlock block = Block(Input::Touches);
    co_await Until([clips] { return !clips->IsPlaying(); });
}

}  // namespace

void SetHatPictures(Ref<Node> hat) {
    const int level = std::min(MagicHats().MagicHatLevel, MagicHatModule::LastLevel);
    const int front = 2 * MagicHatHelper::ReturnRewardLevel(level) - 1;
    for (const auto& [path, number] : {std::pair("Hatroot/Hat", front), {"Hatroot/Hat/HatBack", front + 1}}) {
        hat->Find(path)->Get<Sprite>()->SetPicture(ResMgr::GetMagicHatIcon(fmt::format("magichat_hat_{:03}", number)));
    }
}

void NudgeArrow(Ref<Node> arrow, Point by) {
    FinishTweens(arrow);  // resets it to its start position
    arrow->SetOn(true);
    Punch(arrow, by, 1).Loop();
}

void MagicHatItem::InitMagicHatItem(Ref<MagicHatView> view) {
    _magicHatView = view;
    _openBtn->onClick.Add({this, &MagicHatItem::OnOpenHatClick});
    _itemAni->ended.Add({this, [this](const std::string& clip) {
                             if (clip == "Ani_MHat_JumpIn") MagicHatItemAniIdle();
                         }});
}

// --- The pick

void MagicHatItem::SetMagicHatProp(PropID propId, int num) {
    if (!IsOpen) _reward = {propId, num};
}

void MagicHatItem::OnOpenHatClick() {
    MagicHatModule& hats = MagicHats();
    MagicHatView& view = *_magicHatView;
    if (hats.MagicState == MagicHatState::InJoker || hats.MagicHatLevel > MagicHatModule::LastLevel) return;
    if (IsOpen || !view.IsButtonEnable()) return;
    _isClick = true;
    if (!hats.IsFinishGuide) {
        view.HideGuide();
        if (hats.MagicHatLevel > 1) hats.FinishGuide();
    }
    if (view.MustBeJoker) {
        view.ClearGetPropNum();
        SetJokerState();
        view.PlayGirlWaveFail();
        return;
    }
    view.PlayGirlWave2();
    const bool isReplay = hats.MagicState == MagicHatState::Replay;
    if (isReplay) {
        hats.SetCurRewards(_reward.Id, _reward.Num);
    } else {
        SetMagicHatProp(PropID(hats.CurRewards[0]), hats.CurRewards[1]);
    }
    OnClickMagicHat();
    if (!isReplay) view.SetTwoRewardAndJoker();
    view.ShowOtherReward();
}

void MagicHatItem::OnClickMagicHat() {
    if (!std::exchange(IsOpen, true)) Run(ShowPopRewardAni());
}

void MagicHatItem::SetJokerState() {
    IsJoker = _isClick = true;
    OnClickMagicHat();
    _magicHatView->SetOtherThreeReward();
    _magicHatView->ShowOtherReward();
    _magicHatView->MustBeJoker = false;
    MagicHats().ChangeMagicState(MagicHatState::InJoker);
}

void MagicHatItem::SetReplayState() {
    _isClick = IsOpen = IsJoker = true;
    MagicHats().ChangeMagicState(MagicHatState::Replay);
}

Routine MagicHatItem::ShowPopRewardAni() {
    const InputBlock block = Block(Input::Touches);
    _itemAni->Play("Ani_MHat_Reward");
    if (!IsJoker) SoundBase::Play("hattreasures_hat_open");
    co_await Seconds(PopTime);
    PopContent();
    _effAni->node->SetOn(true);
    _effAni->Play("Ani_MHat_Eff_Start");
    if (!IsJoker) {
        co_await Seconds(1);
        co_await FlyToPot();
        co_return;
    }
    SoundBase::Play("hattreasures_clown");
    co_await Seconds(1.5);
    _magicHatView->HideThreeProp();
    co_await Seconds(1);
    _magicHatView->PopJokerView();
}

void MagicHatItem::OnlyShowReward() {
    if (!std::exchange(IsOpen, true)) Run(NormalPropPopAni());
}

Routine MagicHatItem::NormalPropPopAni() {
    TurnToGray();
    _itemAni->Play("Ani_MHat_Reward");
    co_await Seconds(PopTime);
    PopContent();
}

void MagicHatItem::PopContent() {
    if (IsJoker) {
        _jokerAni->node->SetOn(true);
        _jokerAni->Play("Ani_MHat_Joker_Popup");
        return;
    }
    MagicPropView item(_rewardObj, _reward.Id, _reward.Num);
    item.DisableNumAnimation();
    if (_isClick) {
        item.TurnToNormal();
    } else {
        item.TurnToGray();
    }
    _rewardRootAni->node->SetOn(true);
    _rewardRootAni->Play("Ani_MHat_Reward_Up");
}

// The level counts as won only on arrival: a flight that is cut short leaves the same reward to be picked again.
Routine MagicHatItem::FlyToPot() {
    const Point start = _rewardObj->WorldPosition(), target = _magicHatView->ReturnPosInList(_reward.Id);
    if (!_topObj) _topObj = Assets::Make("Other/MagicRendererPropTop", node->Parent());  // in front of the pot
    _rewardObj->SetOn(false);
    KillTweens(_topObj);
    _topObj->SetScale(1);
    _topObj->SetWorldPosition(start);
    MagicPropView(_topObj, _reward.Id, _reward.Num).DisableNumAnimation();
    _topObj->Find("FX_Func_TrailMagic")->SetOn(true);
    Signal arrived;
    EffectMgr::FlyOutToForSprite(_topObj, start, target, 0.72f, arrived.Raiser());
    co_await arrived.Wait();
    _topObj->SetOn(false);
    _magicHatView->OnRewardArrived(_reward.Id, target);
}

// --- Resets and appearance

void MagicHatItem::ResetData() {
    _isClick = IsOpen = IsJoker = false;
    _openBtn->node->SetOn(true);
}

void MagicHatItem::ResetAni() {
    for (const Ref<Node> inside : {_effAni->node, _jokerAni->node, _rewardRootAni->node}) inside->SetOn(false);
    if (_topObj) _topObj->SetOn(false);
}

void MagicHatItem::SetNormalState() {
    ResetAni();
    TurnToNormal();
}

void MagicHatItem::TurnToNormal() {
    if (!_isClick) SetBrightness(1);
}

void MagicHatItem::TurnToGray() {
    SetBrightness(Grey);
}

void MagicHatItem::SetBrightness(float brightness) {
    for (const Ref<Sprite>& picture : _hatroot->GetAllBelow<Sprite>()) {
        picture->fields.color = {brightness, brightness, brightness, picture->fields.color.alpha};
        picture->fields.grey = brightness < 1 ? 0.7f : 0;  // faded lilac rather than near black
    }
}

void MagicHatItem::SwitchHatStyle() {
    ShowEar();
    SetHatPictures(node);
}

void MagicHatItem::SetEars(bool isShown) {
    const bool isGold = MagicHats().MagicHatLevel >= GoldEarLevel;
    for (const Part<Node>& ear : _ears) ear->SetOn(isShown && !isGold);
    for (const Part<Node>& ear : _goldEars) ear->SetOn(isShown && isGold);
}

void MagicHatItem::ShowMagicHat() {
    SwitchHatStyle();
    for (const Ref<Node> part : {_hatroot.Get(), _shadow.Get()}) part->SetOn(true);
}

void MagicHatItem::HideMagicHat() {
    for (const Ref<Node> part : {_hatroot.Get(), _shadow.Get()}) part->SetOn(false);
    if (IsJoker) _openBtn->node->SetOn(false);
}

void MagicHatItem::ShowGuideArrowAni() {
    NudgeArrow(_guideArrow, {0, -30});
}

// --- Jumps

void MagicHatItem::HideReward() {
    if (IsJoker) {
        _jokerAni->Play("Ani_MHat_Joker_Out");
    } else {
        _rewardRootAni->Play("Ani_MHat_Reward_Down");
    }
    if (_effAni->node->IsOn()) _effAni->Play("Ani_MHat_Eff_End");
}

void MagicHatItem::HideItem() {
    if (_isClick && IsJoker && MagicHats().MagicState == MagicHatState::Replay) {
        LogHelp::LogDebug(LogLabel::MagicHat, "IsInJokerAndReplay,NoShowJumpOut!!!!");
        return;
    }
    if (_isClick) LogHelp::LogDebug(LogLabel::MagicHat, "JumpOut!!!!");
    Run(JumpOut());
}

void MagicHatItem::OnlyJokerJumpOut() {
    if (!IsJoker) return;
    _openBtn->node->SetOn(false);
    Run(JumpOut());
}

Routine MagicHatItem::JumpOut() {
    HideReward();
    co_await Seconds(PopTime);
    ResetAni();
    _itemAni->Play("Ani_MHat_JumpOut");
}

void MagicHatItem::JumpIn() {
    TurnToNormal();
    ResetJumpInState();
}

void MagicHatItem::ResetJumpInState() {
    SwitchHatStyle();
    _itemAni->Play("Ani_MHat_JumpIn");
}

Routine MagicHatItem::DlayJumpIn() {
    co_await Seconds(0.1);
    JumpIn();
}

Routine MagicHatItem::DlayOnlyJumpIn() {
    co_await Seconds(0.6);
    ResetJumpInState();
}

void MagicHatItem::PlayJumpInSound() {
    SoundBase::Play("build_gift_down");
}

// --- Moves with the table

void MagicHatItem::PlayMoveSound() {
    SoundBase::Play("alert_show");
}

void MagicHatItem::MoveIn(Point target) {
    SwitchHatStyle();
    MagicHatItemAniIdle();
    PlayMoveSound();
    Move(node, target, 0.35);
}

void MagicHatItem::MoveToRight(int index) {
    _itemAni->Play(fmt::format("Ani_MHat_Move0{}", index == 2 || index == 3 ? index : 1));
    PlayMoveToRight();
    Run(BlockWhilePlaying(_itemAni));
}

void MagicHatItem::MoveToReplayPos(Point target) {
    _tableBottom->SetPosition({0, -130});
    PlayMoveToRight();
    ShowEar();
    MagicHatItemAniIdle();
    PlayMoveSound();
    Move(node, target, 0.8).Then([block = Block(Input::Touches)] {});  // the tween holds the block
}
