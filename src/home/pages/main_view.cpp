/*
 * Slides the row of home pages sideways and switches pages on and off around each move. A tab or a
 * swipe leads through OnMoveIndex or OnDragMoveIndex to SlideTo; when the slide ends, ShowIndex
 * sets a deadline one second ahead, after which StayCheck tells the OnStay listeners and hides the
 * pages out of sight. _curIndex changes when a slide starts, so during it the index already names
 * the target. The outer pages are loaded on first need. Two coroutines from OnEnable wait for
 * quiet moments to rebuild the home after a window change and to correct the counters.
 */
#include "home/pages/main_view.h"

#include <cmath>

#include "core/device.h"
#include "core/log_help.h"
#include "engine/graphics/letterbox.h"
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "engine/ui/button_gate.h"
#include "home/main_loader.h"
#include "home/pages/home_view.h"
#include "home/room/areas_view.h"
#include "home/wardrobe/role_cloths_view.h"
#include "level/run/game_data_mgr.h"
#include "scenes/loading_mgr.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/top_bar.h"
#include "ui/widgets/top_energy_bar.h"

namespace {

const Registered<MainView> MainViewClass("MainView");

constexpr double PageSlideTime = 0.5, ShortestLoading = 0.8;

}  // namespace

void MainView::OnStart() {
    _bottomSwitch = BottomSwitch::Instance;
    _bottomSwitch->OnMoveIndex.Add({this, &MainView::OnMoveIndex});
    _bottomSwitch->OnDragMoveIndex.Add({this, &MainView::OnDragMoveIndex});
    InitOffset();
    if (!_viewNode) return;
    _viewNode->Add<ButtonGate>()->isOpen = [] { return !HomeView::Instance || !HomeView::Instance->IsBusy(); };
}

void MainView::OnEnable() {
    // Not in OnStart: a room's replay deactivates the pager, ending the coroutines.
    Run(FollowWindowShape());
    Run(CorrectCounters());
}

// Must run before any page is placed or slid, because InitOtherViews and SlideTo multiply by this
// width. Unless the screen is wide, the default of 1080 stays.
void MainView::InitOffset() {
    LogHelp::LogDebug(LogLabel::System, "_offsetWidth1: {}", _offsetWidth);
    if (!Device::ISWideScreen()) return;
    _offsetWidth = node->GetSize().width;  // the canvas is scaled by its height
    LogHelp::LogDebug(LogLabel::System, "_offsetWidth2: {}", _offsetWidth);
}

// If the load gives nothing, _isInitOther stays false and the next call tries again. Until one
// succeeds _views holds only nulls, even for the home page, so code that reads it has to check the
// entry.
void MainView::InitOtherViews() {
    const Ref<Node> others =
        _isInitOther ? nullptr : MainLoader::Instance().GetSceneObject("View/MainOtherView.prefab");
    if (!others) return;
    _isInitOther = true;
    // Moves one page into the row, at a multiple of the page width: with 1080, offset -2 puts it
    // at x = -2160. A missing page is logged and leaves its slot null; the others are still
    // placed.
    const auto take = [&](const char* name, int offset) {
        const Ref<Node> page = others->Find(name);
        if (!page) {
            LogHelp::LogError(LogLabel::System, "SetOtherView Fail {}", name);
            return page;
        }
        page->SetParent(_viewNode, Keep::Local);
        page->SetAt({_offsetWidth * float(offset), 0});
        return page;
    };
    // The array is indexed by page number, so this order has to match the HomePage values. The
    // slot right of the home page holds either the wardrobe or the achievements.
    _views = {take("AreasView", -2), take("ShopView", -1), _viewNode->Find("HomeView"),
              take(RoleClothsView::IsOpen() ? "RoleClothsView" : "AchievementView", 1), take("SettingView", 2)};
    _leftView = take("LeftView", -3);
    _rightView = take("RightView", 3);
}

Ref<AreasView> MainView::GetAreasView() const {
    return _views[HomePage::Areas] ? _views[HomePage::Areas]->Get<AreasView>() : nullptr;
}

// --- Turning pages

void MainView::MoveTo(int page) {
    _bottomSwitch->Select(page);
    OnMoveIndex(page);
}

void MainView::OnBackMainDic() {
    _bottomSwitch->Select(HomePage::Home);
    InitOtherViews();
    // Called directly, because OnMoveIndex does nothing when home is already the current page,
    // even if the row stands elsewhere.
    SlideTo(HomePage::Home);
    _sliding.Finish();
    HideOtherView();  // so that the page just left refreshes, however soon the player returns to it
}

void MainView::OnMoveIndex(int index) {
    if (index == _curIndex || !_viewNode) return;
    // A StayCheck still waiting from the page before could fire during this slide and hide pages
    // that are in view. 3.5 seconds outlast the 0.5 second slide, after which ShowIndex sets the
    // real deadline.
    _stayTriggerTime = DeviceTime().RealSeconds() + 3.5;
    OnDragMoveIndex(index);
    if (!Device::IsMoveBottom()) _sliding.Finish();
}

void MainView::OnDragMoveIndex(int index) {
    if (index == _curIndex || !_viewNode) return;
    ShowReadyMove(index);
    SlideTo(index);
}

void MainView::SlideTo(int index, Ease ease) {
    _curIndex = index;
    _sliding.Kill();
    // The row moves against the page order: with a width of 1080, the page right of home needs x =
    // -1080 and the page left of it x = 1080.
    _sliding = MoveX(_viewNode, -_offsetWidth * float(index - HomePage::Home), PageSlideTime).Ease(ease);
    _sliding.Then(this, [this, index] {
        ShowIndex(index);
        _bottomSwitch->ChangeMoveState(false);
    });
}

void MainView::StartDragMove() {
    // Ends the wait so that HideOtherView cannot switch off a neighbour under the finger, and the
    // slide so that the drag alone moves the row. ShowIndex starts a new wait after the next
    // slide.
    _stayTriggerCo.End();
    _sliding.Kill();
    ShowAll();
}

void MainView::OnOnDragCancel() {
    LogHelp::LogDebug(LogLabel::System, "OnOnDragCancel!!!");
    // The index has not changed, so OnDragMoveIndex would return at once. SlideTo brings the row
    // back from wherever the finger left it.
    SlideTo(_curIndex, Ease::OutExpo);
}

// --- Which pages are active

void MainView::ShowReadyMove(int next) {
    InitOtherViews();
    // A tab can jump over several pages, so on a low device the target is switched on by itself,
    // whether or not it is a neighbour.
    if (!Device::ISLow()) return ShowAll();
    if (const Ref<Node> page = _views[size_t(next)]) page->SetOn(true);
}

void MainView::ShowAll() {
    InitOtherViews();
    for (int i = 0; i < Pages; i++) {
        // A swipe goes one page at most, so a low device needs just the neighbours: on page 2,
        // pages 1 to 3.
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
        if (RoleClothsView::Instance) RoleClothsView::Instance->JudgeShowClothesGuide();
    } else {
        _bottomSwitch->ShowNewClothesRedTip();
    }
    _stayTriggerTime = DeviceTime().RealSeconds() + 1;
    // A running StayCheck reads the deadline again while it waits, so moving the deadline is
    // enough. After several quick turns the listeners hear once, of the last page.
    if (!_stayTriggerCo) _stayTriggerCo = Run(StayCheck());
}

Routine MainView::StayCheck() {
    co_await Until([this] { return DeviceTime().RealSeconds() >= _stayTriggerTime; });
    OnStay(_curIndex);
    HideOtherView();
}

void MainView::HideOtherView() {
    for (int i = 0; i < Pages; i++) {
        // The home page is left alone here and stays active behind the others. The current page is
        // switched on as well as the rest off.
        if (i != HomePage::Home && _views[size_t(i)]) _views[size_t(i)]->SetOn(i == _curIndex);
    }
    if (_leftView) _leftView->SetOn(false);
    if (_rightView) _rightView->SetOn(false);
}

// --- A resized window

bool MainView::IsAtRest() const {
    const Ref<HomeView> home = HomeView::Instance;
    // HomeView::IsIdle holds on any page and knows nothing of fingers or the loading overlay, so
    // these are checked here.
    return IsInHomeView() && !InLoading() && home && home->IsIdle() && GameInput().touches.empty();
}

// The home is built again for the new shape, as soon as that interrupts nothing.
Routine MainView::FollowWindowShape() {
    constexpr double SettleTime = 0.5;  // seconds; the window's edge may still be dragged
    Size window;
    do {
        co_await Until(Letterbox::IsOutOfShape);
        // Taken before both waits and compared after them. If the window is resized again
        // meanwhile, the sizes differ and the loop waits for the new shape to settle.
        window = Letterbox::Window();
        co_await Seconds(SettleTime);
        co_await Until([this] { return IsAtRest(); });
    } while (window != Letterbox::Window());
    GameDataMgr::Instance().ResetGameBack();  // the last level's rewards have been shown
    LoadingMgr::ReloadMain();
}

// --- The counters

// A popup grants before it shows the coins' flight, and some are left without one. Each time that nothing moves or
// flies any more, the counters show what the player has.
Routine MainView::CorrectCounters() {
    constexpr double Grace = 0.5;  // seconds; the flight may begin a moment after the popup has gone
    const auto isIdle = [] { return HomeView::Instance && HomeView::Instance->IsIdle(); };
    while (true) {
        co_await Until(isIdle);
        co_await Seconds(Grace);
        // Something began during the grace time, perhaps the flight itself; start over instead of
        // setting a counter in the middle of it.
        if (!isIdle()) continue;
        for (const Ref<TopBar>& bar : node->GetAllBelow<TopBar>()) {
            if (bar->node->IsActive()) bar->UpdateNum();
        }
        for (const Ref<TopEnergyBar>& bar : node->GetAllBelow<TopEnergyBar>()) {
            if (bar->node->IsActive()) bar->Init();  // a flight that was cut short leaves it standing still
        }
        // Without this wait the counters would be set again every half second for as long as the
        // home stays idle.
        co_await Until([isIdle] { return !isIdle(); });
    }
}

// --- Overlays

void MainView::ShowLoading() {
    // A second call keeps the overlay that is up but starts its shortest time afresh.
    if (!_loadingGo) _loadingGo = LoadingMgr::OnLoadingViewEnter();
    if (!_loadingGo) return;
    _loadingGo->SetParent(UIMgr::Instance->GetPopUICanvasRoot(), Keep::Local);
    _loadingGo->SetOn(true);
    _loadingStartTime = DeviceTime().RealSeconds();
}

void MainView::CloseLoading(Action callback) {
    _loadingEvent = std::move(callback);
    // Closed 0.3 s after it was shown, the overlay stays another 0.5 s. After 2 s the rest is
    // negative and is raised to 0.
    const double rest = _loadingStartTime + ShortestLoading - DeviceTime().RealSeconds();
    Wait(this, std::max(rest, 0.0)).Then(this, &MainView::DestroyLoading);
}

void MainView::DestroyLoading() {
    if (!_loadingGo) return;
    _loadingGo->Destroy();
    std::exchange(_loadingEvent, {})();
}

void MainView::SwitchGmBtn(bool on) {
    if (const Ref<Node> button = node->Parent()->Find("GmBtn")) button->SetOn(on);
}
