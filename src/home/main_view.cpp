/*
 * Slides one wide node sideways to show one of five pages, each a screen width from the next. Tabs
 * arrive through OnMoveIndex; drags go from TouchMove to StartDragMove, Drag and EndDrag, and both
 * ways end in SlideTo. Pages are switched on before a slide, and those out of sight are switched
 * off by StayCheck once the player has rested. _curIndex changes when a slide starts, not when it
 * ends.
 */
#include "home/main_view.h"

#include <cmath>

#include "core/device.h"
#include "engine/base/log.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/time/clocks.h"
#include "engine/ui/button_gate.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/neighbours.h"
#include "foundation/user_module.h"
#include "home/home_view.h"
#include "home/main_loader.h"
#include "ui/main_task_controller.h"

namespace {

const Registered<MainView> MainViewClass("MainView");
const Registered<TouchMove> TouchMoveClass("TouchMove");

constexpr double SlideTime = 0.5, Flick = 0.5;
constexpr float EdgeResistance = 2.5f;

bool HasAttire() {
    return DataManager::Get<UserModule>().Level >= GlobalConf::GetInt(GlobalConfig::RoleClothesOpenLevel);
}

}  // namespace

void MainView::OnStart() {
    _bottomSwitch = BottomSwitch::Instance;
    _bottomSwitch->OnMoveIndex.Add({this, &MainView::OnMoveIndex});
    _bottomSwitch->OnDragMoveIndex.Add({this, &MainView::OnDragMoveIndex});
    _offsetWidth = node->GetSize().width;
    if (!_viewNode) return;
    // One gate above the pages covers their buttons, so a busy home blocks presses without each
    // handler checking.
    _viewNode->Add<ButtonGate>()->isOpen = [] { return !HomeView::Instance || !HomeView::Instance->IsBusy(); };
}

// Runs before each slide but does its work once, when the outer pages can be had. A page that
// isn't found leaves an empty entry, which is why later code tests each view.
void MainView::InitOtherViews() {
    const Ref<Node> others =
        _isInitOther ? nullptr : MainLoader::Instance().GetSceneObject("View/MainOtherView.prefab");
    if (!others) return;
    _isInitOther = true;
    const auto take = [&](const char* name, int place) {
        const Ref<Node> page = others->Find(name);
        if (!page) {
            LogError("SetOtherView Fail {}", name);
            return page;
        }
        page->SetParent(_viewNode, Keep::Local);
        page->SetAt({_offsetWidth * float(place), 0});
        return page;
    };
    // The order is that of the page indices, and each place is the index minus 2: the shop, index
    // 1, stands at -1080 on a width of 1080, and moving the parent to +1080 shows it.
    _views = {take("AreasView", -2), take("ShopView", -1), _viewNode->Find("HomeView"),
              take(HasAttire() ? "RoleClothsView" : "AchievementView", 1), take("SettingView", 2)};
    _leftView = take("LeftView", -3);
    _rightView = take("RightView", 3);
}

// If selecting the tab has already led to OnMoveIndex, the second call finds the page current and
// returns.
void MainView::MoveTo(int page) {
    _bottomSwitch->Select(page);
    OnMoveIndex(page);
}

void MainView::OnBackMainDic() {
    InitOtherViews();
    _sliding.Kill();
    // Set before the tab is selected, so that a resulting OnMoveIndex is ignored and starts no
    // slide.
    _curIndex = HomePage::Home;
    _bottomSwitch->Select(_curIndex);
    _viewNode->SetX(0);
    if (_views[HomePage::Home]) _views[HomePage::Home]->SetOn(true);
    ShowIndex(_curIndex);
    _bottomSwitch->ChangeMoveState(false);
}

void MainView::OnMoveIndex(int index) {
    if (index == _curIndex || !_viewNode) return;
    // A StayCheck may still be waiting from the last page. Its deadline is pushed past the slide,
    // or it would hide pages while they move.
    _stayTriggerTime = DeviceTime().RealSeconds() + 3.5;
    SlideTo(index);
    if (!Device::IsMoveBottom()) _sliding.Finish();
}

void MainView::OnDragMoveIndex(int index) {
    if (index != _curIndex && _viewNode) SlideTo(index);
}

void MainView::SlideTo(int index, Ease ease) {
    // Comes before _curIndex changes, so on weak devices the pages switched on are those next to
    // the one being left.
    ShowAll();
    _curIndex = index;
    _sliding.Kill();
    _sliding = MoveX(_viewNode, PlaceOf(index), SlideTime).Ease(ease).Then(this, [this, index] {
        ShowIndex(index);
        _bottomSwitch->ChangeMoveState(false);
    });
}

void MainView::ShowAll() {
    InitOtherViews();
    for (int i = 0; i < Pages; i++) {
        const bool near = std::abs(i - _curIndex) <= 1;
        if (_views[size_t(i)] && (near || !Device::ISLow())) _views[size_t(i)]->SetOn(true);
    }
    if (_leftView) _leftView->SetOn(true);
    if (_rightView) _rightView->SetOn(true);
}

void MainView::ShowIndex(int index) {
    if (index == HomePage::Attire) {
        _bottomSwitch->HideNewClothesRedTip();
        _bottomSwitch->HideTipImg();
    } else {
        _bottomSwitch->ShowNewClothesRedTip();
    }
    _stayTriggerTime = DeviceTime().RealSeconds() + 1;
    // A waiting StayCheck reads the deadline afresh, so moving the deadline is enough and no
    // second routine is started.
    if (!_stayTriggerCo) _stayTriggerCo = Run(StayCheck());
}

Routine MainView::StayCheck() {
    co_await Until([this] { return DeviceTime().RealSeconds() >= _stayTriggerTime; });
    OnStay(_curIndex);
    HideOtherView();
}

// The home page is skipped and stays on even when another page is shown.
void MainView::HideOtherView() {
    for (int i = 0; i < Pages; i++) {
        if (i != HomePage::Home && _views[size_t(i)]) _views[size_t(i)]->SetOn(i == _curIndex);
    }
    if (_leftView) _leftView->SetOn(false);
    if (_rightView) _rightView->SetOn(false);
}

// --- Under a finger

void MainView::StartDragMove() {
    // Without this, a pending StayCheck could switch off the neighbours while the finger is
    // pulling them into view.
    _stayTriggerCo.End();
    _sliding.Kill();
    ShowAll();
    _dragBegin = _viewNode->Position().x;
    _bottomSwitch->OnDragBegin();
    _bottomSwitch->ChangeMoveState(true);
}

void MainView::Drag(float way) {
    // Beyond the first and last page the drag is damped, so a pull of 250 moves the pages by 100,
    // and the tab bar isn't told.
    const bool atEdge = (_curIndex == 0 && way > 0) || (_curIndex == Pages - 1 && way < 0);
    _viewNode->SetX(_dragBegin + (atEdge ? way / EdgeResistance : way));
    if (!atEdge) _bottomSwitch->OnDragMove(-way / (_offsetWidth * 0.5f));
}

void MainView::EndDrag(float way, double seconds) {
    const int next = way > 0 ? _curIndex - 1 : _curIndex + 1;
    // A drag longer than half a second must cover over half the width, 540 of 1080; a quicker one
    // turns the page at any distance. Otherwise, or with no page on that side, the current page
    // slides back.
    const bool turns = seconds > Flick ? std::abs(way) > _offsetWidth / 2 : way != 0;
    if (turns && next >= 0 && next < Pages) {
        _bottomSwitch->DragMove(next);
    } else {
        _bottomSwitch->OnDragCancel();
        SlideTo(_curIndex, Ease::OutExpo);
    }
}

void TouchMove::OnBeginDrag(const PointerEvent&) {
    // A drag refused here stays refused until the finger lifts, because OnDrag and OnEndDrag do
    // nothing without _moving.
    if (AskNeighbours().isHomeGuideUp() || Cache.Freeze || !HomeView::Instance->IsDragAllowed()) return;
    if (!MainTaskController::IsCompletedAllTasks()) return;
    _moving = true;
    _way = 0;
    _beginTime = DeviceTime().RealSeconds();
    _mainView->StartDragMove();
}

void TouchMove::OnDrag(const PointerEvent& event) {
    if (!_moving) return;
    _way += event.moved.x;
    _mainView->Drag(_way);
}

void TouchMove::OnEndDrag(const PointerEvent&) {
    if (std::exchange(_moving, false)) _mainView->EndDrag(_way, DeviceTime().RealSeconds() - _beginTime);
}
