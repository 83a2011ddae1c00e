#include "events/magic_hat/magic_hat_item.h"

#include <fmt/format.h>

#include "assets/sound_base.h"
#include "engine/assets/assets.h"
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "events/magic_hat/magic_hat_helper.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_pot.h"
#include "foundation/data_manager.h"
#include "rewards/prop_view.h"

namespace {

const Registered<MagicHatItem> MagicHatItemClass("MagicHatItem");
const Operation<MagicHatItem> Events[] = {{"ShowWhichEar", &MagicHatItem::ShowWhichEar},
                                          {"HideWhichEar", &MagicHatItem::HideWhichEar},
                                          {"PlayJumpInSound", &MagicHatItem::PlayJumpInSound}};

// Goes on with its loop when a clip that leads there has ended.
template <const char* Loop>
class LoopPlayer final : public Component {
public:
    void Play() { node->Get<Clips>()->Play(Loop); }
};
constexpr char EffLoop[] = "Ani_MHat_Eff_Loop", JokerLoop[] = "Ani_MHat_Joker_Loop", LampLoop[] = "Ani_MHat_Lamp_loop";
const Registered<LoopPlayer<EffLoop>> MagicHatItemEff("MagicHatItemEff");
const Registered<LoopPlayer<JokerLoop>> MagicHatItemJoker("MagicHatItemJoker");
const Registered<LoopPlayer<LampLoop>> MagicHatLamp("MagicHatLamp");
const Operation<LoopPlayer<EffLoop>> EffIdle("EffIdleAni", &LoopPlayer<EffLoop>::Play);
const Operation<LoopPlayer<JokerLoop>> JokerIdle("JokerIdleAni", &LoopPlayer<JokerLoop>::Play);
const Operation<LoopPlayer<LampLoop>> LampIdle("PlayLoopAni", &LoopPlayer<LampLoop>::Play);

constexpr int GoldEarLevel = 21;
constexpr float Grey = 0.45f;
constexpr double PopTime = 0.33;  // until something comes out of a hat, or is back in it

int Level() {
    return DataManager::Get<MagicHatModule>().MagicHatLevel;
}

}  // namespace

void DressMagicHat(Ref<Node> hat, int magicHatLevel) {
    const int stage = MagicHatHelper::ReturnRewardLevel(std::min(magicHatLevel, MagicHatModule::LastLevel));
    const auto picture = [stage](int part) { return fmt::format("Magic/magichat_hat_{:03}", 2 * stage - 1 + part); };
    hat->Find("Hatroot/Hat")->Get<Sprite>()->SetPicture(picture(0));
    hat->Find("Hatroot/Hat/HatBack")->Get<Sprite>()->SetPicture(picture(1));
}

void PointAt(Ref<Node> arrow) {
    KillTweens(arrow);
    arrow->SetOn(true);
    Punch(arrow, {-15, -9}, 1).Loop();
}

// --- What it hides

void MagicHatItem::ShowPopReward(bool isPicked) {
    if (_isOpen) return;
    _isOpen = true;
    Run(PopReward(isPicked));
}

Routine MagicHatItem::PopReward(bool isPicked) {
    if (!isPicked) Tint(Grey);
    _itemAni->Play("Ani_MHat_Reward");
    if (isPicked && !_isJoker) SoundBase::Play("hattreasures_hat_open");
    co_await Seconds(PopTime);
    if (_isJoker) {
        _jokerAni->node->SetOn(true);
        _jokerAni->Play("Ani_MHat_Joker_Popup");
        if (isPicked) SoundBase::Play("hattreasures_clown");
    } else {
        const Ref<Node> prop = _rewardRootAni->node->Find("RendererProp");
        ShowMagicProp(prop, _reward.Id, _reward.Num);
        const Ref<PropView> view = prop->Get<PropView>();
        isPicked ? view->TurnToNormal() : view->TurnToGray();
        _rewardRootAni->node->SetOn(true);
        _rewardRootAni->Play("Ani_MHat_Reward_Up");
    }
    if (!isPicked) co_return;
    _effAni->node->SetOn(true);
    _effAni->Play("Ani_MHat_Eff_Start");
}

Ref<Node> MagicHatItem::TakeReward() {
    const Ref<Node> prop = _rewardRootAni->node->Find("RendererProp");
    const Ref<Node> taken = Assets::Make("Other/MagicRendererPropTop", node->Parent());
    ShowMagicProp(taken, _reward.Id, _reward.Num);
    taken->Find("FX_Func_TrailMagic")->SetOn(true);
    taken->SetWorldPosition(prop->WorldPosition());
    prop->SetOn(false);
    return taken;
}

void MagicHatItem::HideInside() {
    for (const Ref<Node> inside : {_effAni->node, _jokerAni->node, _rewardRootAni->node}) inside->SetOn(false);
}

// --- Coming and going

void MagicHatItem::OnCreate() {
    _itemAni->ended.Add({this, [this](const std::string& clip) {
                             if (clip == "Ani_MHat_JumpIn") MagicHatItemAniIdle();
                         }});
}

void MagicHatItem::Close() {
    EndRoutines();
    _reward = {};
    _isOpen = _isJoker = _isAway = false;
    HideInside();
    Tint(1);
    DressMagicHat(node, Level());
    ShowEar(true);
    _hatroot->SetOn(true);
    _shadow->SetOn(true);
    MagicHatItemAniIdle();
}

void MagicHatItem::MagicHatItemAniIdle() {
    if (!_isOpen) _itemAni->Play("Ani_MHat_Idle");
}

void MagicHatItem::JumpIn() {
    Close();
    _itemAni->Play("Ani_MHat_JumpIn");
}

void MagicHatItem::JumpOut() {
    if (!_isAway) Run(HideReward());
    _isAway = true;
}

Routine MagicHatItem::HideReward() {
    _isJoker ? _jokerAni->Play("Ani_MHat_Joker_Out") : _rewardRootAni->Play("Ani_MHat_Reward_Down");
    if (_effAni->node->IsOn()) _effAni->Play("Ani_MHat_Eff_End");
    co_await Seconds(PopTime);
    HideInside();
    _itemAni->Play("Ani_MHat_JumpOut");
}

void MagicHatItem::HideMagicHat() {
    Close();
    _itemAni->Stop();
    _hatroot->SetOn(false);
    _shadow->SetOn(false);
    _isAway = _isOpen = true;
}

void MagicHatItem::MoveIn(Point to) {
    SoundBase::Play("alert_show");
    _tableAni->Play(to.x < 0 ? "Ani_MHat_MoveToRight" : "Ani_MHat_MoveToLeft");
    Move(node, to, 0.35);
}

void MagicHatItem::PlayJumpInSound() {
    SoundBase::Play("build_gift_down");
}

// --- Looks

void MagicHatItem::ShowEar(bool isShown) {
    const bool isGold = Level() >= GoldEarLevel;
    for (const char* ear : {"Hatroot/Hat/EarL", "Hatroot/Hat/EarR"}) node->Find(ear)->SetOn(isShown && !isGold);
    for (const char* ear : {"Hatroot/Hat/EarL01", "Hatroot/Hat/EarR01"}) node->Find(ear)->SetOn(isShown && isGold);
}

void MagicHatItem::Tint(float light) {
    for (const Ref<Sprite>& picture : _hatroot->GetAllBelow<Sprite>()) {
        picture->fields.color = {light, light, light, picture->fields.color.alpha};
    }
}

void MagicHatItem::ShowGuideArrow(bool isShown) {
    isShown ? PointAt(_guideArrow) : _guideArrow->SetOn(false);
}
