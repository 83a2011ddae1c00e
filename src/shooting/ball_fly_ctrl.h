// Flight of a shot: moves the ball along the aim path, pops balloons and lands it. Added to the flying ball's node.
#pragma once
#include <vector>

#include "board/views/ball_ctrl.h"

struct AimPath;

class BallFlyCtrl : public Component {
public:
    // Shoots the launcher's first ball. `remove` is the colour that a rainbow ball wipes. Returns false, with no
    // effect, if the path can't be shot.
    static bool StartBall(const AimPath& path, EColorType remove);
    static bool CanStart(const AimPath& path);
    static bool IsRaySkillBall();  // the laser is armed: the ball won't fly

private:
    Ref<BallCtrl> CurBallCtrl() const { return node->Get<BallCtrl>(); }
    void SetFlyLinePos(const AimPath& path);
    void BallFlyAni(EColorType remove);
    Routine MoveFlyAnimal();
    void MoveTowards(Point end, float step);
    void EmptyBallRemove(Point from, Point to);
    void PopTouchedBalloons();
    void FlyToTarget();
    void FallOut();
    Routine WaitFrame();
    void HitBallEndMove();
    void AddBallByFlyBall();

    std::vector<Point> _flyLinePos;
    int _target = -1;
    EColorType _remove = EColorType::None;
};
