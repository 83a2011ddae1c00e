#include "shooting/ball_skill_ctrl.h"

#include <fmt/core.h>

#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "board/model.h"
#include "board/views/level_stage.h"
#include "core/event_bus.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "shooting/born_box_ctrl.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<BallSkillCtrl> BallSkillCtrlClass("BallSkillCtrl");

constexpr int FullEnergy = ColorEnergy::GetFullEnergy();
constexpr float FillSpeed = 160;  // energy per second
constexpr float FillStep = 5;     // a rising gauge is redrawn when it has gained more than this

struct ColorSkill {
    SkillType skill;
    GuideSwitch guide;
    std::string_view effect;
};
constexpr ColorSkill Buttons[] = {
    // by ColorSkillType
    {SkillType::ThreeCircle, GuideSwitch::ThreeCircle, "Bomb"},
    {SkillType::OneCol, GuideSwitch::OneCol, "Windmill"},
    {SkillType::OneRow, GuideSwitch::OneRow, "Can"},
    {SkillType::ThreeArea, GuideSwitch::ThreeArea, "Top"},
};

// `count` is the number of armed skills, including this one.
std::string GetInitiateEffectName(const ColorSkill& skill, int count) {
    switch (count) {
        case 2:
            return fmt::format("FX_Skill_Second{}Ball_Initiate", skill.effect);
        case 3:
            return "FX_Skill_FireCrackerBall_Initiate";
        case 4:
            return "FX_Skill_PineappleBall_Initiate";
        default:
            return fmt::format("FX_Skill_{}Ball_Initiate", skill.effect);
    }
}

void PlayUseSkillSound(int count) {
    if (count > 0) SoundBase::Play(fmt::format("game_skill_common0{}", count > 4 ? 1 : count));
}

}  // namespace

SkillType BallSkillCtrl::Skill() const {
    return Buttons[size_t(fields.CurSkillType)].skill;
}
EColorType BallSkillCtrl::GetColorType() const {
    return GameTypeMgr::SkillTypeToColorType(Skill());
}
GuideSwitch BallSkillCtrl::GetGuideSwitch() const {
    return Buttons[size_t(fields.CurSkillType)].guide;
}
bool BallSkillCtrl::IsShowSkill() const {
    return Model().Level().IsHaveSkill(Skill());
}

void BallSkillCtrl::OnStart() {
    if (!IsShowSkill()) return node->SetOn(false);
    _button->onClick.Add({this, &BallSkillCtrl::OnTap});
    EnumEvent::Register(EventDefine::ColorEnergyChange, {this, &BallSkillCtrl::OnColorEnergyChange});
    EnumEvent::Register(EventDefine::GameRestart, {this, &BallSkillCtrl::OnGameRestart});
    EnumEvent::Register(EventDefine::GameUseSkill, {this, &BallSkillCtrl::UseNormalSkill});
    SetEmtpyState();
}

// --- Energy gauge

void BallSkillCtrl::SetHeight(float height) {
    _fillGo->fields.fill.amount = height;
    TryShowFillGo();
}

void BallSkillCtrl::TryShowFillGo() {
    _fillGo->node->SetOn(_fillGo->fields.fill.amount > 0);
}

void BallSkillCtrl::SetFullState() {
    if (!_fullGo->IsOn()) SoundBase::Play("energy_full");
    SetHeight(1);
    _energyGo->SetOn(false);
    _fullGo->SetOn(true);
    ShowHintEffect(false);
}

void BallSkillCtrl::SetEmtpyState() {
    SetHeight(0);
    _energyGo->SetOn(true);
    _fullGo->SetOn(false);
}

// Gains are displayed later, when the fragments arrive (AddOneSkillEnergy).
void BallSkillCtrl::OnColorEnergyChange() {
    if (_curProgress < FullEnergy) SetProgress(Model().GetEnergy(GetColorType()));
}

void BallSkillCtrl::SetProgress(int progress) {
    if (std::exchange(_curProgress, progress) == progress || progress != 0) return;
    SetEmtpyState();
    _newEnergy = 0;
    DigitalAnimation(1);
}

void BallSkillCtrl::AddOneSkillEnergy() {
    if (_oldEnergy >= FullEnergy) return;
    _newEnergy = Model().GetEnergy(GetColorType());
    if (!_rising && _oldEnergy < float(_newEnergy)) _rising = Run(PlaySkillEnergy());
}

Routine BallSkillCtrl::PlaySkillEnergy() {
    _filling.Kill();
    for (float drawn = _oldEnergy; _oldEnergy < float(_newEnergy);) {
        co_await NextFrame();
        _oldEnergy = std::min(_oldEnergy + FillSpeed * float(GameTime().delta), float(_newEnergy));
        if (_oldEnergy - drawn <= FillStep) continue;
        drawn = _oldEnergy;
        SetHeight(drawn / FullEnergy);
    }
    SetHeight(_oldEnergy / FullEnergy);
    if (_newEnergy == FullEnergy) SetFullState();
}

void BallSkillCtrl::ShowAddPowerAni() {
    _newEnergy = Model().GetEnergy(GetColorType());
    if (_newEnergy == FullEnergy) ShowHintEffect(false);
    DigitalAnimation(1);
}

void BallSkillCtrl::DigitalAnimation(double seconds) {
    _rising.End();
    _filling.Kill();
    const auto show = [this](float energy) {
        if (energy >= FullEnergy && _newEnergy == FullEnergy) return SetFullState();
        SetHeight(energy > 0 ? 0.15f + energy / FullEnergy * 0.7f : 0);
    };
    _filling = TweenValue(this, std::exchange(_oldEnergy, float(_newEnergy)), _newEnergy, seconds, {this, show});
}

void BallSkillCtrl::OnGameRestart() {
    _rising.End();
    _filling.Kill();
    _oldEnergy = 0;
    _curProgress = _newEnergy = 0;
    SetEmtpyState();
}

// --- Arming

void BallSkillCtrl::OnTap() {
    if (!GameTypeMgr::Instance().StateIsPlayGame() || !Host().IsUseFuction(GetGuideSwitch())) return;
    GameBase& board = Model();
    if (!board.IsEnergyFull(GetColorType())) {
        if (board.HasBallSkill(Skill())) return;
        SoundBase::Play("common_bubble");
        return ShowBuySkillView();
    }
    if (!_fullGo->IsOn() || !board.AddBallSkillState(Skill())) return;
    board.UseEnergy(GetColorType());
    SetProgress(0);
    BornBoxCtrl::Instance->ShowInitiateEffect(GetAddEffectGo());
    Run(ShowArmed());
}

void BallSkillCtrl::ShowBuySkillView() {
    Buying = this;
    UIMgr::Instance->PopView("BuySkill", PopType::Normal, PopupStyle::Bounce);
}

Ref<Node> BallSkillCtrl::GetAddEffectGo() const {
    const int count = LevelStage::Instance->UsedSkillNum() + 1;
    return ParticlePools::Instance->GetParticleEffect(
        GetInitiateEffectName(Buttons[size_t(fields.CurSkillType)], count));
}

Routine BallSkillCtrl::ShowArmed() {
    co_await Seconds(0.3);
    if (!Model().HasBallSkill(Skill())) co_return;  // its round is over already
    PlayUseSkillSound(LevelStage::Instance->AddSkillAT(Skill()));
    BornBoxCtrl::Instance->SetSkillBallSprite();
}

void BallSkillCtrl::UseNormalSkill() {
    ShowHintEffect(!Model().HasPropSkill());
}

// The hint glow invites the player to fill this skill too. An armed skill only dims its icon.
void BallSkillCtrl::ShowHintEffect(bool isShown) {
    const GameBase& board = Model();
    const bool isArmed = board.HasBallSkill(Skill());
    const bool isWanted = isShown && !board.HasPropSkill() && (isArmed || !board.IsEnergyFull(GetColorType()));
    _hintEffect->SetOn(isWanted && !isArmed);
    _skillSp->SetAlpha(isWanted && isArmed ? 0.5f : 1);
}
