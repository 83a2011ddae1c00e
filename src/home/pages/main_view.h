// The home's pager: room list, shop, home page, wardrobe and settings side by side. A tab or a swipe turns the page.
#pragma once
#include <array>

#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "home/pages/bottom_switch.h"

class AreasView;

class MainView final : public Component {
public:
    static inline Ref<MainView> Instance;
    static constexpr int Pages = 5;

    Listeners<int> OnStay;  // the player has stayed on a page for a second

    void OnCreate() override { Instance = this; }
    void OnEnable() override;
    void OnStart() override;

    // These also select the tab.
    void MoveToAreas() { MoveTo(HomePage::Areas); }
    void OnBackMain() { MoveTo(HomePage::Home); }
    void MoveToClothesView() { MoveTo(HomePage::Attire); }
    void OnBackMainDic();  // to the home page, without animation

    bool IsInHomeView() const { return _curIndex == HomePage::Home; }
    bool IsInClothesView() const { return _curIndex == HomePage::Attire; }
    bool IsInMove() const { return _bottomSwitch && _bottomSwitch->IsInMove(); }
    Ref<AreasView> GetAreasView() const;  // null until the outer pages are built

    // The pager's loading overlay, shown for at least 0.8 s.
    void ShowLoading();
    bool InLoading() const { return bool(_loadingGo); }

    void HideGmView() { SwitchGmBtn(false); }

    // --- Dragging
    void StopDrag() { _isStopDrag = true; }
    void AllowDrag() { _isStopDrag = false; }
    bool IsStopDrag() const { return _isStopDrag; }
    float ScreenWidth() const { return _offsetWidth; }  // of a page
    bool IsEdge() const { return _curIndex < 1 || _curIndex >= Pages - 1; }
    bool CanMove(bool isLeft) const { return isLeft ? _curIndex > 0 : _curIndex < Pages - 1; }
    void StartDragMove();
    void MoveNext(bool isLeft) { _bottomSwitch->DragMove(_curIndex + (isLeft ? -1 : 1)); }
    void OnOnDragCancel();

    // Not called by the game
    void CloseLoading(Action callback);
    void ShowGmView() { SwitchGmBtn(true); }

private:
    void InitOffset();
    void InitOtherViews();
    void MoveTo(int page);
    void OnMoveIndex(int index);
    void OnDragMoveIndex(int index);
    void SlideTo(int index, Ease ease = Ease::OutQuad);
    void ShowReadyMove(int next);
    void ShowAll();
    void ShowIndex(int index);
    void HideOtherView();
    Routine StayCheck();
    bool IsAtRest() const;
    Routine FollowWindowShape();
    Routine CorrectCounters();
    void DestroyLoading();
    void SwitchGmBtn(bool on);

    Part<Node> _viewNode{this, "ViewNode"};
    Ref<BottomSwitch> _bottomSwitch;
    std::array<Ref<Node>, Pages> _views;
    Ref<Node> _leftView, _rightView;  // fillers beyond the first and the last page
    Ref<Node> _loadingGo;
    Action _loadingEvent;
    Tween _sliding;
    RoutineHandle _stayTriggerCo;
    double _stayTriggerTime = 0, _loadingStartTime = 0;
    float _offsetWidth = 1080;
    int _curIndex = HomePage::Home;
    bool _isInitOther = false, _isStopDrag = false;
};
