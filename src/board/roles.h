// Interfaces implemented by individual ball kinds, elements and modes. The rules reach them with dynamic_cast, which
// keeps single-use hooks out of the base classes.
#pragma once
#include "board/pieces/ball_types.h"

// The black hole
class AbsorbsShots {
public:
    virtual int AbsorbCount() const = 0;
    virtual bool AbsorbOne() = 0;  // true: it explodes
};

// The mirror ball
class FollowsLauncher {
public:
    virtual void ChgBornColor(EColorType color) = 0;  // the colour of the launcher's next ball
};

// The clock ball
class CountsDown {
public:
    virtual void InitClockState() = 0;      // before every round: notes whether it is on screen
    virtual void ClockBallInitative() = 0;  // at the end of every round
};

// Clock and add/subtract balls
class PaysLauncher {
public:
    virtual int LauncherBalls() const = 0;  // what the launcher gains when it bursts, or loses if negative
    bool IsPaid = false;                    // it has gained them
};

// The aircraft element
class CarriesBall {
public:
    virtual void SetFlyTarget(int index) = 0;
};

// The rescue mode
class SavesPets {
public:
    virtual void AddOneSaveNum() = 0;
    virtual int GetRandomPetId() const = 0;  // config id of a plain ball in the colour of a remaining pet
};

// The boss chase
class HasBoss {
public:
    virtual bool IsBossHarmBall(int index) const = 0;  // losing the ball in this cell hurts the boss
};

// The rotating board
class TurnsFlowers {
public:
    virtual float GetRotateMapAngle() const = 0;  // degrees, 0 to 360
};
