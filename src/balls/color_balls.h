// Ball kinds that change colour or recolour other balls.
#pragma once
#include "balls/normal_ball.h"
#include "board/roles.h"

// A matching group takes only one of its two colours off.
class DoubleColorBall : public NormalBall {
public:
    void SetBallConfig(const ::BallConfig& config) override;
    bool NormalEliminate(const BallBase& near, EColorType color) const override;
    int OnSuccessionEliminate(EColorType color) override;
    int ChangeNormalColor(EColorType color) override;
    bool IsMatchColor(EColorType color) const override;
};

// Takes the next colour that is still on the board at the end of every round.
class RoundRandomBall : public NormalBall {
public:
    void OnInitiativeRoundEnd() override;
    int ChangeNormalColor(EColorType) override { return 0; }
    Action InitiativeEvent;  // for its view

private:
    const ::BallConfig& GetNextBallConfig() const;
};

// Colourless until a neighbour is wiped, whose colour it takes.
class InfectBall : public NormalBall {
public:
    bool OnWipeNeighbor(BallBase& wiped) override;
    int ChangeNormalColor(EColorType color) override;
    int VirusIndex() const { return _virusIndex; }  // the cell that gave the colour, or -1

private:
    int _virusIndex = -1;
};

// Has the colour of the launcher's next ball.
class MirrorBall : public NormalBall, public FollowsLauncher {
public:
    void ChgBornColor(EColorType color) override;
    int ChangeNormalColor(EColorType) override { return 0; }
    void RemoveGameDic() override { OnMirrorEvent = {}; }
    Action OnMirrorEvent;  // for its view
};

// Solid in one round, a ghost in the next: shots land in its cell, and nothing harms it.
class FireFlyBall : public NormalBall {
public:
    FireFlyBall() { _InitiaType = ::InitiativeType::Normal; }
    bool IsLaunchTarget() const override { return _isGhost && !IsLocked(); }
    void SetBallConfig(const ::BallConfig& config) override;
    bool NormalEliminate(const BallBase& near, EColorType color) const override;
    int FairyAimType() const override { return _isGhost ? Immune : NormalBall::FairyAimType(); }
    int OnEliminateBall() override { return _isGhost ? Immune : NormalBall::OnEliminateBall(); }
    void OnInitiative() override;
    int ChangeNormalColor(EColorType color) override;
    bool CanVariant() const override { return IsCanWipe(); }
    bool IsCanWipe() const override { return !_isGhost && NormalBall::IsCanWipe(); }
};

// Dyes the two rings around it in one colour at the end of the round in which it is wiped.
class DyeingSkillBall : public BallBase {
public:
    DyeingSkillBall() { _ballSkill = SkillType::Dyeing; }
    bool IsCrashSkill() const override { return true; }
    int OnEliminateBall() override;
    EColorType DyeColor() const { return _dyeColor; }

private:
    EColorType _dyeColor = EColorType::None;
};

// Turns the special balls of the two rings around it into plain ones.
class VariantBall : public BallBase {
public:
    VariantBall() { _ballSkill = SkillType::Variant; }
    bool IsCrashSkill() const override { return true; }
    void TriggerSkill() override;
};
