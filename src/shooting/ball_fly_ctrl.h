// The shot on its way: along the line of the aim, through balloons, into its cell. On the view of the ball that flies.
#pragma once
#include <vector>

#include "board/views/ball_ctrl.h"

struct AimPath;

class BallFlyCtrl : public Component {
public:
    // Shoots the launcher's first ball. `remove` is the colour that a rainbow ball takes. False, and nothing has
    // happened, where no shot can go this way.
    static bool StartBall(const AimPath& path, EColorType remove);
    static bool CanStart(const AimPath& path);
    static bool IsRaySkillBall();  // the laser is armed: the ball won't fly

private:
    Ref<BallCtrl> CurBallCtrl() const { return node->Get<BallCtrl>(); }
    void SetFlyLinePos(const AimPath& path);
    void BallFlyAni(EColorType remove);
    Routine MoveFlyAnimal();
    void MoveBy(float way);
    void EmptyBallRemove(Point from, Point to);
    void FlyToTarget();
    void FallOut();
    Routine WaitFrame();
    void HitBallEndMove();
    void AddBallByFlyBall();

    std::vector<Point> _flyLinePos;
    size_t _next = 1;  // of these: where it flies now
    int _target = -1;
    EColorType _remove = EColorType::None;
};
