// Turns sideways drags on the home's pages into page moves.
#include <cmath>

#include "core/log_help.h"
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "engine/ui/pointer.h"
#include "home/pages/main_view.h"
#include "tutorial/guide_main_data.h"
#include "ui/input_block.h"
#include "ui/main_task_controller.h"

namespace {

constexpr double Flick = 0.5;  // seconds; a quicker drag turns the page whatever its distance
// On the first and last page the row follows the finger at 1/2.5 of its way: 100 units of drag
// move it by 40.
constexpr float EdgeResistance = 2.5f;

class TouchMove final : public Component, public DragRole {
public:
    bool CatchesTouch(Point) override { return true; }

    void OnBeginDrag(const PointerEvent& event) override {
        if (GuideMainData::IsHaveGuide || IsBlocked(Input::Buttons) || _mainView->IsStopDrag()) return;
        // A drag of (10, 4) counts as sideways, one of (5, 5) does not. This is decided once: a
        // drag refused here leaves _moving false and is ignored to its end.
        if (!MainTaskController::IsCompletedAllTasks() || std::abs(event.moved.x) <= std::abs(event.moved.y)) return;
        _moving = true;
        // StartDragMove may stop a slide halfway, so this is not always a page's resting place.
        _beginX = _viewNode->Position().x;
        _beginTime = DeviceTime().RealSeconds();
        _bottomSwitch->OnDragBegin();
        _bottomSwitch->ChangeMoveState(true);
        _mainView->StartDragMove();
    }

    void OnDrag(const PointerEvent& event) override {
        if (!_moving) return;
        const bool isEdge = _mainView->IsEdge();
        _viewNode->SetX(_viewNode->Position().x + event.moved.x / (isEdge ? EdgeResistance : 1));
        // Negated because the row moves left towards the next page. Half a page of travel gives 1:
        // at a width of 1080, a shift of -540.
        if (!isEdge) _bottomSwitch->OnDragMove(-Dragged() / (_mainView->ScreenWidth() * 0.5f));
    }

    void OnEndDrag(const PointerEvent& event) override {
        // Clears the flag first, so a drag that was refused at its start or already cancelled by
        // OnDisable ends here.
        if (!std::exchange(_moving, false)) return;
        const Touch* touch = GameInput().Find(event.id);
        if (!touch || touch->phase != TouchPhase::Ended) return OnFingerLost(touch && touch->IsDown());
        const float distance = Dragged();
        const bool isFlick = DeviceTime().RealSeconds() - _beginTime <= Flick;
        // With a width of 1080 a slow drag has to shift the row by more than 540; a flick needs
        // any shift but 0. On an edge page the resistance counts too, so a slow drag there takes
        // more than 1350 of finger travel.
        const bool turns = std::abs(distance) > (isFlick ? 0 : _mainView->ScreenWidth() * 0.5f);
        // A row shifted to the right uncovers the page on the left, so a positive distance means
        // left.
        if (turns && _mainView->CanMove(distance > 0)) {
            _mainView->MoveNext(distance > 0);
        } else {
            Cancel();
        }
    }

    void OnDisable() override {  // OnEndDrag will not be called
        // Cancel starts a slide back, which is left out when the node itself has become inactive.
        if (std::exchange(_moving, false) && node->IsActive()) Cancel();
    }

private:
    float Dragged() const { return _viewNode->Position().x - _beginX; }

    // `isBlocked`: the finger is still down, but the game has stopped taking touches, as it may at any time.
    void OnFingerLost(bool isBlocked) {
        LogHelp::Write(isBlocked ? LogLevel::Warning : LogLevel::Error, LogLabel::System, "拖动卡住啦!!!", {});
        Cancel();
    }

    void Cancel() {
        _mainView->OnOnDragCancel();
        _bottomSwitch->OnDragCancel();
    }

    Part<MainView> _mainView{this, ""};
    Part<Node> _viewNode{this, "ViewNode"};
    Part<BottomSwitch> _bottomSwitch{this, "BottomPanel"};
    float _beginX = 0;
    double _beginTime = 0;
    bool _moving = false;
};

const Registered<TouchMove> TouchMoveClass("TouchMove");

}  // namespace
