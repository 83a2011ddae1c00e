// Ball kinds that act every round, change the launcher's ball count or react to a landing; also walls and pets.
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
    int RotateDir() const { return BallConfig().Param(); }  // 0 horizontal, 1 falling to the right, 2 rising
    float Degrees() const { return Degrees(RotateDir()); }
    static float Degrees(int rotateDir);
    int GetSideNeighborDir(int side) const;     // along the wall: side 0 is left
    bool NotSameReboundInSide(int side) const;  // the adjoining wall has another direction
};

// Counts down in every round that it begins and ends on screen, then becomes a plain ball. If it bursts earlier, the
// launcher gains the remaining count.
class ClockBall : public BallBase, public CountsDown, public PaysLauncher {
public:
    bool IsCrashSkill() const override { return true; }
    void InitClockState() override { _wasOnScreen = IsOnScreen(); }
    void ClockBallInitative() override;
    int GetCurAddNum() const { return _addNum; }
    int LauncherBalls() const override { return _addNum; }

private:
    bool IsOnScreen() const;

    int _addNum = 5;
    bool _wasOnScreen = true;  // when the round began
};

// When wiped, adds balls to the launcher or removes one.
class AddSubBall : public NormalBall, public PaysLauncher {
public:
    void SetBallConfig(const ::BallConfig& config) override;
    int OnEliminateBall() override;
    int LauncherBalls() const override;
    bool IsAdd() const { return _isAdd; }
    int AddNum() const { return _addNum; }

private:
    bool _isAdd = false, _isChangeNum = false;
    int _addNum = 0;
};

// Breaks when any ball lands beside it. Used for the plate and as the cloud's base class.
class FragileBall : public BallBase {
public:
    bool OnCrash(BallBase& landed) override;
};

// An anchor for its neighbours; disappears when it has no neighbours left.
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

// A pet: saved when it is wiped or falls.
class SafeCatBall : public NormalBall {
public:
    int OnEliminateBall() override;
    void OnDropBall() override;
    bool CanVariant() const override { return false; }
};
