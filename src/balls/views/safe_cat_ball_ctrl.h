// View of a pet ball: idles while on screen, hops out when its ball is wiped or falls, and flies to the goal.
#pragma once
#include "board/views/ball_ctrl.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"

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

    Part<Node> _catBall{this, "CatBall"};  // animated
    Part<Animator> _ballAnimator{this, "CatBall/Ball"};
    Part<Node> _catImg{this, "CatBallImg"};  // static, shown until the ball is on screen
    Part<Sprite> _back{this, "CatBallImg/Buttom"}, _front{this, "CatBallImg/Top"};
    Picture _pet;
};
