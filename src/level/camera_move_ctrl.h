// Scrolls the level's camera: the opening pan down the board, and following a shot upwards.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class CameraMoveCtrl : public Component {
public:
    static inline Ref<CameraMoveCtrl> Instance;  // of the level's scene

    // Both call back at once if no movement is needed. A new move cancels the previous one and its callback.
    void MoveCamera(int index, Action then = {});  // until this cell is in view; never down within a round
    void InitCameraPos(Action then);               // back to the rest position
    void GameStartMoveCamera();                    // opening pan, sped up by taps; then shows the goal

    Listeners<float> OnMoved;  // the camera's height in world units

    void OnCreate() override;
    void OnFrame() override;

private:
    void SetHeight(float height);
    void Go(float height, float wait, Action then);
    Routine MoveTo(float height, float wait);
    Routine ShowBoard();

    Action _arrived;
    int _curMoveIndex = 0;  // rows above the rest position
    float _moveSpeed = 15;
};
