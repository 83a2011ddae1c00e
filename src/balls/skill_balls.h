// Ball kinds with a skill that hits their surroundings, triggered by a landing shot or a wipe.
#pragma once
#include "balls/normal_ball.h"
#include "board/roles.h"

// Hits in a straight line. Switches to the config of its next direction at the end of every round.
class RadialBall : public BallBase {
public:
    RadialBall();
    bool IsCrashSkill() const override { return true; }
    void OnInitiative() override;
    void TriggerSkill() override;
};

// Its energy cycles through 1, 2, 3, one step per round, and sets how far up it hits.
class FistBoxBall : public BallBase {
public:
    FistBoxBall();
    bool IsCrashSkill() const override { return true; }
    void SetBallConfig(const ::BallConfig& config) override;
    void OnInitiative() override;
    void TriggerSkill() override;
    int GetCurEnergy() const { return _energy; }

private:
    int _energy = 1;
};

// Swallows two shots and bursts.
class BlackHoleBall : public BallBase, public AbsorbsShots {
public:
    BlackHoleBall() { _ballSkill = SkillType::BlackHole; }
    void TriggerSkill() override;
    int AbsorbCount() const override { return _absorbed; }
    bool AbsorbOne() override;

private:
    bool IsBoom() const { return _absorbed > 1; }
    void Expplode();

    int _absorbed = 0;
};
