// A fairy on its way from the ball that sent it to the one it strikes.
#pragma once
#include "board/pieces/ball_base.h"

class FairySkill {
public:
    FairySkill(SkillType skill, BallBase* from) : _curSkill(skill), _fromBall(from) {}

    SkillType CurSkill() const { return _curSkill; }
    BallBase* FromBall() const { return _fromBall; }  // may be none
    BallBase* TrigBall() const { return _trigBall; }  // none until it is chosen
    bool NoneTarget() const { return _noneTarget; }   // there was nothing left to strike
    void SetTrigBall(BallBase* ball) {
        if (ball) _trigBall = ball;
    }
    void FairyNoneTarget() {
        _trigBall = nullptr;
        _noneTarget = true;
    }
    void FairyFlyEvent() { SetTrigEvent(*this); }

    Listeners<FairySkill&> SetTrigEvent;  // its view sets out

private:
    SkillType _curSkill;
    BallBase *_fromBall, *_trigBall = nullptr;
    bool _noneTarget = false;
};
