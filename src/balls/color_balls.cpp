#include "balls/color_balls.h"

#include "board/model.h"
#include "board/pieces/ball_kinds.h"
#include "core/event_bus.h"

namespace {

const BallKind<DoubleColorBall> DoubleColor(BubbleType::DoubleColorBall);
const BallKind<RoundRandomBall> RoundRandom(BubbleType::RoundRandom);
const BallKind<InfectBall> Infect(BubbleType::InfectBall);
const BallKind<MirrorBall> Mirror(BubbleType::MirrorBall);
const BallKind<FireFlyBall> FireFly(BubbleType::FireFly);
const BallKind<DyeingSkillBall> Dyeing(BubbleType::DyeingBall);
const BallKind<VariantBall> Variant(BubbleType::Variant);

constexpr int RoundRandoms = BallConfig::LastRoundRandom - BallConfig::FirstRoundRandom + 1;

EColorType GetConfigViceColor(int param) {
    return param >= 1 && param <= 4 ? EColorType(param) : EColorType::None;
}

int GetBallConfigIdByColor(EColorType color) {
    constexpr int RedFireFly = 74;
    return color == EColorType::None ? RedFireFly : RedFireFly + int(color) - int(EColorType::Red);
}

}  // namespace

void DoubleColorBall::SetBallConfig(const ::BallConfig& config) {
    NormalBall::SetBallConfig(config);
    _viceColor =
        config.ClassType == ::BubbleType::DoubleColorBall ? GetConfigViceColor(config.Param()) : EColorType::None;
}

bool DoubleColorBall::NormalEliminate(const BallBase& near, EColorType color) const {
    return !_isWiped && EliNormalEliminate() && IsMatchColor(color == EColorType::None ? near.ColorType() : color);
}

bool DoubleColorBall::IsMatchColor(EColorType color) const {
    return color != EColorType::None && (color == _colorType || color == _viceColor);
}

int DoubleColorBall::OnSuccessionEliminate(EColorType color) {
    if (const int result = HitElements()) return result;
    if (color == EColorType::None || !IsMatchColor(color)) return Eliminated;
    if (_viceColor == EColorType::None) {
        SetBallWipe();
        return Eliminated;
    }
    Model().RemoveBallColor(*this, color);
    if (color == _colorType) _colorType = _viceColor;
    _viceColor = EColorType::None;
    return KeepsBall;
}

int DoubleColorBall::ChangeNormalColor(EColorType color) {
    if (IsCloseSwitchEle() || IsLocked()) return 0;
    if (_viceColor != EColorType::None) {
        const EColorType old = std::exchange(_viceColor, EColorType::None);
        TellColorChange(old, EColorType::None);
    }
    if (color != _colorType) {
        const EColorType old = std::exchange(_colorType, color);
        TellColorChange(old, color);
    }
    IsWaitChangeColor = true;
    return 1;
}

const BallConfig& RoundRandomBall::GetNextBallConfig() const {
    const BallConfMgr& records = BallConfMgr::Instance();
    const int own = ConfigId() - ::BallConfig::FirstRoundRandom;
    if (own < 0 || own >= RoundRandoms) return *_ballConfig;  // not part of the cycle
    const ::BallConfig* next = nullptr;
    for (int step = 1; step <= RoundRandoms; step++) {
        const ::BallConfig* config =
            records.GetBallConfig(::BallConfig::FirstRoundRandom + (own + step) % RoundRandoms);
        if (!config) continue;
        if (Model().HasBallColor(config->ColorType)) return *config;
        if (!next) next = config;
    }
    return next ? *next : *_ballConfig;
}

void RoundRandomBall::OnInitiativeRoundEnd() {
    SetBallConfig(GetNextBallConfig());
    InitiativeEvent();
}

bool InfectBall::OnWipeNeighbor(BallBase& wiped) {
    if (wiped.ColorType() == EColorType::None || _colorType != EColorType::None) return false;
    _colorType = wiped.ColorType();
    _virusIndex = wiped.Index();
    TellColorChange(EColorType::None, _colorType);
    return true;
}

int InfectBall::ChangeNormalColor(EColorType color) {
    return _colorType == EColorType::None ? 0 : NormalBall::ChangeNormalColor(color);
}

void MirrorBall::ChgBornColor(EColorType color) {
    if (color == EColorType::None || _isWiped || color == _colorType) return;
    _colorType = color;
    OnMirrorEvent();
}

void FireFlyBall::SetBallConfig(const ::BallConfig& config) {
    NormalBall::SetBallConfig(config);
    _isGhost |= config.Param() > 0;
}

bool FireFlyBall::NormalEliminate(const BallBase& near, EColorType color) const {
    return !_isGhost && NormalBall::NormalEliminate(near, color);
}

void FireFlyBall::OnInitiative() {
    _isGhost = !_isGhost;
    EnumEventIntParam::Dispatch(EventDefine::AddInitiative, _id);
}

int FireFlyBall::ChangeNormalColor(EColorType color) {
    if (_isGhost || !NormalBall::ChangeNormalColor(color)) return 0;
    if (const ::BallConfig* config = BallConfMgr::Instance().GetBallConfig(GetBallConfigIdByColor(color)))
        SetBallConfig(*config);
    IsWaitChangeColor = true;
    return 1;
}

int DyeingSkillBall::OnEliminateBall() {
    const int result = BallBase::OnEliminateBall();
    if (result == Eliminated) _dyeColor = Model().AddDyeColorTarget(_index);
    return result;
}

void VariantBall::TriggerSkill() {
    if (!_istriggerSkill) Model().AddVariantTarget(_index);
    BallBase::TriggerSkill();
}
