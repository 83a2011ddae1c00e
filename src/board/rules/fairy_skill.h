// Model of a fairy: a homing projectile from the ball that released it to its target.
#pragma once
#include "board/pieces/ball_base.h"

class FairySkill {
public:
    FairySkill(SkillType skill, BallBase* from) : _curSkill(skill), _fromBall(from) {}

    SkillType CurSkill() const { return _curSkill; }
    BallBase* FromBall() const { return _fromBall; }  // may be null
    BallBase* TrigBall() const { return _trigBall; }  // the target; null until chosen
    bool NoneTarget() const { return _noneTarget; }   // no target was left
    void SetTrigBall(BallBase* ball) {
        if (ball) _trigBall = ball;
    }
    void FairyNoneTarget() {
        _trigBall = nullptr;
        _noneTarget = true;
    }
    void FairyFlyEvent() { SetTrigEvent(*this); }

    Listeners<FairySkill&> SetTrigEvent;  // starts its view's flight

private:
    SkillType _curSkill;
    BallBase *_fromBall, *_trigBall = nullptr;
    bool _noneTarget = false;
};
