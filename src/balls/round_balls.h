// Balls that act on their surroundings round by round, or count.
#pragma once
#include "balls/normal_ball.h"
#include "board/roles.h"

// Turns its neighbours one step around itself at the end of every round.
class TurnBall : public ImmuneBall {
public:
    TurnBall() { _InitiaType = ::InitiativeType::TurnBall; }
    void SetBallConfig(const ::BallConfig& config) override;
    void OnInitiative() override;

private:
    int _rotation = -1;  // 1 counter-clockwise, -1 clockwise
};

// A wall that shots bounce off.
class ReboundBall : public ImmuneBall {
public:
    int RotateDir() const { return BallConfig().Param(); }  // 0 level, 1 falling to the right, 2 rising
    float Degrees() const;                                  // by which it is turned
    int GetSideNeighborDir(int side) const;                 // along the wall: side 0 is left
    bool NotSameReboundInSide(int side) const;              // the wall goes on there in another direction
};

// Counts down while it is on screen, then becomes a plain ball. Wiped before, it gives the launcher what was left.
class ClockBall : public BallBase, public CountsDown, public PaysLauncher {
public:
    bool IsCrashSkill() const override { return true; }
    void ClockBallInitative() override;
    int GetCurAddNum() const { return _addNum; }
    int TakeLauncherBalls() override;

private:
    int _addNum = 5;
    bool _isPaid = false;
};

// Gives the launcher balls when it goes, or takes one.
class AddSubBall : public NormalBall, public PaysLauncher {
public:
    void SetBallConfig(const ::BallConfig& config) override;
    int OnEliminateBall() override;
    int TakeLauncherBalls() override;
    bool IsAdd() const { return _isAdd; }
    int AddNum() const { return _addNum; }

private:
    bool _isAdd = false, _isChangeNum = false;
    int _addNum = 0;
};

// Breaks when any ball lands beside it: the plate, and the base of the cloud.
class FragileBall : public BallBase {
public:
    bool OnCrash(BallBase& landed) override;
};

// Holds up what hangs from it, and goes when nothing touches it any more.
class CloudBall : public FragileBall {
public:
    CloudBall();
    void OnInitiative() override;

private:
    void RemoveCloudBall();
};

// Eats the ball that lands beside it.
class WolfBall : public BallBase {
public:
    int FairyAimType() const override;
    bool OnCrash(BallBase& landed) override;
};

// A pet: saved when its colour goes or when it falls.
class SafeCatBall : public NormalBall {
public:
    int OnEliminateBall() override;
    void OnDropBall() override;
    bool CanVariant() const override { return false; }
};
