// The home's pages side by side: areas, shop, the room, attire, settings. A tab or a sideways drag leads to the next.
#pragma once
#include <array>

#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/ui/pointer.h"
#include "home/bottom_switch.h"

class MainView final : public Component {
public:
    static inline Ref<MainView> Instance;
    static constexpr int Pages = 5;

    Listeners<int> OnStay;  // the player has rested on a page for a second

    void OnCreate() override { Instance = this; }
    void OnStart() override;

    void MoveTo(int page);  // HomePage::Shop; with the tab bar
    void OnBackMainDic();   // to the room, at once
    int CurIndex() const { return _curIndex; }
    bool IsInHomeView() const { return _curIndex == HomePage::Home; }
    bool IsInMove() const { return _bottomSwitch && _bottomSwitch->IsInMove(); }

    // --- Under a finger
    void StartDragMove();
    void Drag(float way);  // since it began
    void EndDrag(float way, double seconds);

private:
    void InitOtherViews();
    void OnMoveIndex(int index);
    void OnDragMoveIndex(int index);
    void SlideTo(int index, Ease ease = Ease::OutQuad);
    void ShowAll();
    void ShowIndex(int index);
    void HideOtherView();
    Routine StayCheck();
    float PlaceOf(int index) const { return -_offsetWidth * float(index - HomePage::Home); }

    Part<Node> _viewNode{this, "ViewNode"};
    Ref<BottomSwitch> _bottomSwitch;
    std::array<Ref<Node>, Pages> _views;
    Ref<Node> _leftView, _rightView;  // beyond the first and the last page
    Tween _sliding;
    RoutineHandle _stayTriggerCo;
    double _stayTriggerTime = 0;
    float _offsetWidth = 1080, _dragBegin = 0;
    int _curIndex = HomePage::Home;
    bool _isInitOther = false;
};

// Turns drags on the pages into moves.
class TouchMove final : public Component, public DragRole {
public:
    bool CatchesTouch(Point) override { return true; }
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

private:
    Part<MainView> _mainView{this, ""};
    float _way = 0;
    double _beginTime = 0;
    bool _moving = false;
};
