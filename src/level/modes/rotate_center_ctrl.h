// The rotating board's view. One flower is in play at a time: it turns with the shots that hit it, shows which cells
// around its middle are free, and makes way for the next one when all of them are.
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

    void StartMoveCameraEnd();  // only the flower in play stays in sight
    void RotateMap();           // by the shot that has just landed
    void StopRotateMap();
    bool IsTurning() const { return bool(_turn); }
    const std::vector<FlowerTurn>& Turns() const { return _turns; }  // since the last shot, for a replay

    void OnCreate() override;

private:
    void InitRotateBall();  // takes the flower that is in play now
    void SetRotateBall(std::function<void()> goOn);
    void TurnTo(float degrees);
    void DropFinishedFlowers();
    Routine MoveFlower();
    void OnTouchBorder(BallBase& ball);
    Routine TouchBorderWipeBall(Ref<BallCtrl> ball);

    Tween _turn;
    std::vector<FlowerTurn> _turns;
    int _flower = 0;         // shown
    int _ballsAtBorder = 0;  // about to burst
    Ref<RotateMapBallCtrl> _rotateBall;
};
