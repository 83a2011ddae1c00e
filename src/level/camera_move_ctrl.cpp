#include "level/camera_move_ctrl.h"

#include <algorithm>
#include <cmath>

#include "board/game_base.h"
#include "board/game_type.h"
#include "board/grid/convert_coord.h"
#include "board/model.h"
#include "board/views/create_ball.h"
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "level/main_game.h"

namespace {

const Registered<CameraMoveCtrl> CameraMoveCtrlClass("CameraMoveCtrl");

constexpr float Speed = 20;
constexpr int SpareRows = 2;

float Towards(float from, float to, float step) {
    return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}

}  // namespace

void CameraMoveCtrl::OnCreate() {
    Instance = this;
}

void CameraMoveCtrl::SetHeight(float height) {
    node->SetWorldPosition({0, height});
    OnMoved(height);
}

void CameraMoveCtrl::GameStartMoveCamera() {
    SetHeight(CreateBall::Instance->CalculateMeshPos().y);
    Run(ShowBoard());
}

Routine CameraMoveCtrl::ShowBoard() {
    while (node->WorldPosition().y != 0) {
        SetHeight(Towards(node->WorldPosition().y, 0, _moveSpeed * float(GameTime().delta)));
        co_await NextFrame();
    }
    co_await Seconds(0.2);
    SetEnabled(false);  // stops listening for taps
    MainGame::Instance->ShowGameAimView();
}

void CameraMoveCtrl::OnFrame() {
    if (GameInput().HasReleased()) _moveSpeed *= 3;
}

void CameraMoveCtrl::MoveCamera(int index, Action then) {
    const int top = ConvertCoord::Row(std::max(MainGame::Instance->GameMaxIndex(), 0)) - GameBase::ScreenRow;
    const int rise = index < 0 || IsRotateMap() || top <= 0 ? -1 : top - ConvertCoord::Row(index);
    if (rise < 0 || rise <= _curMoveIndex) return then();
    _curMoveIndex = rise;
    Go(float(rise + SpareRows) * ConvertCoord::RowHeight, 0, std::move(then));
}

void CameraMoveCtrl::InitCameraPos(Action then) {
    if (IsRotateMap() || _curMoveIndex == 0) return then();
    _curMoveIndex = 0;
    Go(0, 0.5f, std::move(then));
}

void CameraMoveCtrl::Go(float height, float wait, Action then) {
    EndRoutines();
    _arrived = std::move(then);
    Run(MoveTo(height, wait));
}

Routine CameraMoveCtrl::MoveTo(float height, float wait) {
    if (wait > 0) co_await Seconds(wait);
    while (node->WorldPosition().y != height) {
        SetHeight(Towards(node->WorldPosition().y, height, Speed * float(GameTime().delta)));
        co_await NextFrame();
    }
    std::exchange(_arrived, {})();
}
