// Moves the level's camera up and down: the opening way along the board, and up to where a shot goes.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class CameraMoveCtrl : public Component {
public:
    static inline Ref<CameraMoveCtrl> Instance;  // of the level's scene

    // Both call back at once when there is no way to go. A new move ends the one before, which never calls back.
    void MoveCamera(int index, Action then = {});  // until this cell is in view; never down within a round
    void InitCameraPos(Action then = {});          // home
    void GameStartMoveCamera();                    // faster with each tap; then the goal is shown

    Listeners<float> OnMoved;  // the camera's height in world units

    void OnCreate() override;
    void OnFrame() override;

private:
    void SetHeight(float height);
    void Go(float height, float wait, Action then);
    Routine MoveTo(float height, float wait);
    Routine ShowBoard();

    Action _arrived;
    int _curMoveIndex = 0;  // rows above home
    float _moveSpeed = 15;
};
