// A pet in a glass ball: looks about while it is on screen, hops out when its ball goes, and flies to the goal.
#pragma once
#include "board/views/ball_ctrl.h"

class SafeCatBallCtrl : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override;
    void ChgBallColor() override;
    void IsPlayBallEffect() override;
    void DelBallCtrl() override;
    void AddRigidbody() override;

private:
    void ShowColor();
    Routine LookAbout();
    void PetFallAnimator();  // frees the pet, whether its ball bursts or falls
    Routine HopOut();

    Ref<Node> _catBall, _catImg;  // the lively one, and the still picture before it
    Picture _pet;
};
