// View of the rotating board. One flower is in play at a time: it rotates when hit, opens a petal for each free cell
// around its centre, and is replaced by the next when all are free.
#pragma once
#include <functional>
#include <vector>

#include "engine/clips/tween.h"
#include "engine/scene/component.h"
#include "level/headless_game.h"

class BallCtrl;
class RotateMapBallCtrl;

class RotateCenterCtrl : public Component {
public:
    static inline Ref<RotateCenterCtrl> Instance;  // of the level's scene; null in other modes

    void StartMoveCameraEnd();  // hides all flowers but the one in play
    void RotateMap();           // by the shot that has just landed
    void StopRotateMap();
    bool IsTurning() const { return bool(_turn); }
    const std::vector<FlowerTurn>& Turns() const { return _turns; }  // since the last shot, for a replay

    void OnCreate() override;

private:
    void InitRotateBall();  // binds the flower now in play
    void SetRotateBall(std::function<void()> goOn);
    void TurnTo(float degrees);
    void DropFinishedFlowers();
    Routine MoveFlower();
    void OnTouchBorder(BallBase& ball);
    Routine TouchBorderWipeBall(Ref<BallCtrl> ball);

    Tween _turn;
    std::vector<FlowerTurn> _turns;
    int _flower = 0;         // index of the displayed flower
    int _ballsAtBorder = 0;  // about to burst
    Ref<RotateMapBallCtrl> _rotateBall;
};
