// Balls that strike their surroundings when a shot lands beside them or something wipes them.
#pragma once
#include "balls/normal_ball.h"
#include "board/roles.h"

// Turns by one record at the end of every round, and strikes in a straight line.
class RadialBall : public BallBase {
public:
    RadialBall();
    bool IsCrashSkill() const override { return true; }
    void OnInitiative() override;
    void TriggerSkill() override;
};

// Its energy goes 1, 2, 3 and 1 again, round by round; the more, the higher it strikes.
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
