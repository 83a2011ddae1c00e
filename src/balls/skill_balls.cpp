#include "balls/skill_balls.h"

#include "board/model.h"
#include "board/pieces/ball_kinds.h"
#include "core/event_bus.h"
#include "shooting/ball_skill_mgr.h"

namespace {

template <SkillType Skill>
class CrashBall : public BallBase {
public:
    CrashBall() { _ballSkill = Skill; }
    bool IsCrashSkill() const override { return true; }
};
const BallKind<CrashBall<SkillType::ThreeCircle>> Fire(BubbleType::FireBall);
const BallKind<CrashBall<SkillType::OneRow>> Snow(BubbleType::SnowBall);
const BallKind<CrashBall<SkillType::OneCol>> Winnower(BubbleType::Winnower);
const BallKind<CrashBall<SkillType::Boom2r>> Boom2r(BubbleType::Boom2rBall);
const BallKind<CrashBall<SkillType::CreateNebulaFairy>> Nebula(BubbleType::NebulaBall);

// Sends out fairies, each of which looks for a target in the next fairy round.
template <class Base, SkillType Skill, int Fairies>
class FairySource : public Base {
public:
    FairySource() { this->_ballSkill = Skill; }
    void TriggerSkill() override {
        if (std::exchange(this->_istriggerSkill, true)) return;
        BallSkillMgr::Instance().FairyBallSkill(Fairies, *this, Skill);
    }
};
class FairyBall : public FairySource<NormalBall, SkillType::FairySkill, 1> {
public:
    bool CanVariant() const override { return false; }
};
class SuperSpriteBall : public FairySource<BallBase, SkillType::FairySkill, 3> {
public:
    bool IsCrashSkill() const override { return true; }
    bool CanVariant() const override { return true; }
};
class WishBottleBall : public FairySource<BallBase, SkillType::WishBottleSkill, 4> {
public:
    bool IsCrashSkill() const override { return true; }
};
const BallKind<FairyBall> Fairy(BubbleType::SpriteBall);
const BallKind<SuperSpriteBall> SuperSprite(BubbleType::SuperSpriteBall);
const BallKind<WishBottleBall> WishBottle(BubbleType::WishBottleBall);

const BallKind<RadialBall> Radial(BubbleType::Radial);
const BallKind<FistBoxBall> FistBox(BubbleType::FistBox);
const BallKind<BlackHoleBall> BlackHole(BubbleType::BlackHole);

constexpr int FirstRadial = 33, Radials = 4, MostEnergy = 3;

}  // namespace

RadialBall::RadialBall() {
    _ballSkill = SkillType::Radial;
    _InitiaType = ::InitiativeType::Normal;
}

void RadialBall::TriggerSkill() {
    if (std::exchange(_istriggerSkill, true)) return;
    BallSkillMgr::Instance().RadialBallSkill(*this, BallConfig().Param());
}

void RadialBall::OnInitiative() {
    BallBase::OnInitiative();
    const int direction = BallConfig().Param();
    const int next = FirstRadial + (direction > 0 ? direction - 1 : Radials - 1);
    const ::BallConfig* config = next < FirstRadial + Radials ? BallConfMgr::Instance().GetBallConfig(next) : nullptr;
    if (config) SetBallConfig(*config);
    EnumEventIntParam::Dispatch(EventDefine::AddInitiative, _id);
}

FistBoxBall::FistBoxBall() {
    _ballSkill = SkillType::FistBox;
    _InitiaType = ::InitiativeType::Normal;
}

void FistBoxBall::SetBallConfig(const ::BallConfig& config) {
    BallBase::SetBallConfig(config);
    if (config.Param() > 0) _energy = config.Param();
}

void FistBoxBall::OnInitiative() {
    BallBase::OnInitiative();
    _energy = _energy >= MostEnergy ? 1 : _energy + 1;
    EnumEventIntParam::Dispatch(EventDefine::AddInitiative, _id);
}

void FistBoxBall::TriggerSkill() {
    if (!std::exchange(_istriggerSkill, true)) BallSkillMgr::Instance().CalculateFistBoxBall(*this, _energy);
}

void BlackHoleBall::TriggerSkill() {
    if (IsBoom()) BallBase::TriggerSkill();
}

bool BlackHoleBall::AbsorbOne() {
    if (!IsBoom()) _absorbed++;
    if (IsBoom()) Expplode();
    return IsBoom();
}

void BlackHoleBall::Expplode() {
    if (_isWiped) return;
    SetBallWipe();
    TriggerSkill();
    Model().AddTargetBall(_index);
}
