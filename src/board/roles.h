// Interfaces of single ball kinds, elements and modes. The shared rules reach them with dynamic_cast, so that the base
// classes carry no hooks that only one of them answers.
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
    virtual void ClockBallInitative() = 0;  // it has been on screen for a whole round
};

// Clock and add/subtract balls
class PaysLauncher {
public:
    // The balls that the launcher gets for wiping it, or loses if negative. Answered once; 0 after that.
    virtual int TakeLauncherBalls() = 0;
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
    virtual int GetRandomPetId() const = 0;  // a plain ball in the colour of a pet that is still on the board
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
