#include "shooting/ball_skill_ctrl.h"

#include <fmt/core.h>

#include <bit>

#include "assets/sound_base.h"
#include "board/board_hosts.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "core/event_bus.h"
#include "engine/scene/registered.h"
#include "shooting/born_box_ctrl.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<BallSkillCtrl> BallSkillCtrlClass("BallSkillCtrl");

constexpr float FillSpeed = 160;  // energy a second

struct ColorSkill {
    std::string_view name;
    SkillType skill;
    GuideSwitch guide;
    std::string_view effect;
};
constexpr ColorSkill ColorSkills[] = {
    {"ThreeCircle", SkillType::ThreeCircle, GuideSwitch::ThreeCircle, "Bomb"},
    {"OneCol", SkillType::OneCol, GuideSwitch::OneCol, "Windmill"},
    {"OneRow", SkillType::OneRow, GuideSwitch::OneRow, "Can"},
    {"ThreeArea", SkillType::ThreeArea, GuideSwitch::ThreeArea, "Top"},
};
const ColorSkill& Find(const std::string& name) {
    const auto found = std::ranges::find(ColorSkills, name, &ColorSkill::name);
    return found == std::end(ColorSkills) ? ColorSkills[0] : *found;
}

GameBase& Model() {
    return GameTypeMgr::Instance().GameModel();
}

// By how many are armed together with this one.
std::string InitiateEffect(const ColorSkill& skill, int count) {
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
constexpr const char* Sounds[] = {"game_skill_common01", "game_skill_common02", "game_skill_common03",
                                  "game_skill_common04"};

}  // namespace

SkillType BallSkillCtrl::Skill() const {
    return Find(fields.CurSkillType).skill;
}
EColorType BallSkillCtrl::GetColorType() const {
    return GameTypeMgr::SkillTypeToColorType(Skill());
}
bool BallSkillCtrl::IsShowSkill() const {
    return Model().Level().IsHaveSkill(Skill());
}

void BallSkillCtrl::OnStart() {
    if (!IsShowSkill()) return node->SetOn(false);
    _button->onClick.Add({this, &BallSkillCtrl::OnTap});
    EnumEvent::Register(EventDefine::ColorEnergyChange, {this, &BallSkillCtrl::AddOneSkillEnergy});
    EnumEvent::Register(EventDefine::GameRestart, {this, &BallSkillCtrl::OnGameRestart});
    EnumEvent::Register(EventDefine::GameUseSkill, {this, &BallSkillCtrl::UseNormalSkill});
    ShowEnergy(0);
}

void BallSkillCtrl::OnDestroy() {
    EnumEvent::UnRegister(EventDefine::ColorEnergyChange, {this, &BallSkillCtrl::AddOneSkillEnergy});
    EnumEvent::UnRegister(EventDefine::GameRestart, {this, &BallSkillCtrl::OnGameRestart});
    EnumEvent::UnRegister(EventDefine::GameUseSkill, {this, &BallSkillCtrl::UseNormalSkill});
}

// --- How full it is

void BallSkillCtrl::ShowEnergy(float energy) {
    _shownEnergy = energy;
    const bool isFull = energy >= float(ColorEnergy::GetFullEnergy());
    _fillGo->fields.fill.amount = energy / float(ColorEnergy::GetFullEnergy());
    _energyGo->SetOn(!isFull);
    _fullGo->SetOn(isFull);
    if (isFull) ShowHintEffect(false);
}

void BallSkillCtrl::FillTo(int energy, float seconds) {
    _filling.Kill();
    _filling = Vary(this, _shownEnergy, energy, seconds, {this, &BallSkillCtrl::ShowEnergy}).Ease(Ease::Linear);
}

void BallSkillCtrl::AddOneSkillEnergy() {
    const int energy = Model().GetEnergy(GetColorType());
    if (float(energy) > _shownEnergy) FillTo(energy, (float(energy) - _shownEnergy) / FillSpeed);
}

void BallSkillCtrl::ShowAddPowerAni() {
    FillTo(Model().GetEnergy(GetColorType()), 1);
}

void BallSkillCtrl::OnGameRestart() {
    _filling.Kill();
    ShowEnergy(0);
}

// --- What it does

void BallSkillCtrl::OnTap() {
    const ColorSkill& skill = Find(fields.CurSkillType);
    if (!GameTypeMgr::Instance().StateIsPlayGame() || !Hosts().level->IsUseFuction(skill.guide)) return;
    GameBase& board = Model();
    const bool isArmed = board.HasBallSkill(skill.skill);
    if (!board.IsEnergyFull(GetColorType())) {
        if (isArmed) return;
        SoundBase::Play("common_bubble");
        Buying = this;
        UIMgr::Instance->PopView("BuySkill", PopType::Normal, PopupStyle::Bounce);
        return;
    }
    if (!_fullGo->IsOn() || !board.AddBallSkillState(skill.skill)) return;
    board.UseEnergy(GetColorType());
    _energyGo->SetOn(true);
    _fullGo->SetOn(false);
    _shownEnergy -= 1;
    FillTo(0, 1);
    const int count = std::popcount(unsigned(board.BallSkill()));
    BornBoxCtrl::Instance->ArmSkill(skill.skill, InitiateEffect(skill, count),
                                    isArmed ? nullptr : Sounds[std::min(count, 4) - 1]);
}

void BallSkillCtrl::UseNormalSkill() {
    ShowHintEffect(!Model().HasPropSkill());
}

// A shine invites to fill it too; once its skill is armed it only gets pale.
void BallSkillCtrl::ShowHintEffect(bool isShown) {
    const GameBase& board = Model();
    const bool isArmed = board.HasBallSkill(Skill());
    const bool isWanted = isShown && !board.HasPropSkill() && (isArmed || !board.IsEnergyFull(GetColorType()));
    _hintEffect->SetOn(isWanted && !isArmed);
    _energyGo->SetAlpha(isWanted && isArmed ? 0.5f : 1);
}
