// Flowers of balls, one in play at a time: each turns by the shots that hit it, shows which cells around its middle are
// free, and makes way for the next when all are.
#pragma once
#include <functional>

#include "engine/clips/tween.h"
#include "engine/scene/component.h"

class RotateMapBallCtrl;

class RotateCenterCtrl : public Component {
public:
    static inline Ref<RotateCenterCtrl> Instance;  // of the level's scene; none in other modes

    void RotateMap();  // by the shot that has just landed

    void OnCreate() override;

private:
    void InitRotateBall();
    void TakeFlower();  // that is in play now
    void SetRotateBall(std::function<void()> goOn);
    void TurnTo(float degrees);
    Routine EndTurn();
    void StopRotateMap();
    void DropRest();
    Routine MoveFlower(Point place);  // the next one, to where the last one was
    void OnTouchBorder(int cell);
    Routine WipeAtBorder(int cell);

    Tween _turn;
    RoutineHandle _endTurn;
    Ref<RotateMapBallCtrl> _rotateBall;
};
