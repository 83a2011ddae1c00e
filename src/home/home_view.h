// The home's own page: the room, and before it what leads elsewhere.
#pragma once
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "rewards/fly_target.h"
#include "ui/escape_mgr.h"
#include "ui/pop_type.h"
#include "ui/red_point.h"

class RoomView;

enum class PropID;

struct HomePopup {
    const char* view;
    PopType type = PopType::CloseAll;
    PopupStyle style = PopupStyle::Bounce;
};

class HomeView final : public Component, public IKeyEscapeEvent {
public:
    static constexpr double PopupTime = 0.22;  // seconds after which a popup comes while the interface leaves
    struct Fields {
        Ref<Node> room;
        float moveTime = 0.5f;  // seconds
    } fields;
    static inline Ref<HomeView> Instance;

    // Makes room for a popup and opens it; at once when there is room already. Calls back when it has gone.
    void Open(HomePopup popup, Action whenClosed = {});
    Routine OpenAndWait(const char* view);  // until it has closed
    bool IsMoving() const;                  // the interface or the pages
    // Presses at home don't count: something moves, a popup is open, or a task waits or runs. MainView applies this to
    // all buttons on the pages.
    bool IsBusy() const;
    void OnLevelClick();
    void OpenLevel(PopType type, PopupStyle style);  // what comes before the next level

    // The interface leaves the screen and comes back. A call that doesn't fit is forgotten, with its callback.
    void UIMoveOut(Action callback, double atPosition = PopupTime);
    void UIMoveIn(Action callback = {});
    bool IsUIOut() const { return _isUIOut; }
    bool staysOut = false;  // UIMoveIn waits: a finished room is being shown
    Listeners<> OnMoveInCompleted;
    Action OnMoveInCallBack;  // the next time only

    // The player looks on: neither the back key nor a finger that draws the pages aside does anything.
    void StopTouch();
    void ResumeTouch();
    bool IsDragAllowed() const { return !_isStopDrag && !_isStopTouch; }
    bool OnEscapeClick() override { return true; }

    FlyTarget AtRest(Ref<Node> button) const;  // with its position when the interface and the page are in
    Ref<RoomView> GetRoom() const;
    FlyTarget FindFlyMainTarget(PropID item) const;
    void HideCollectProgress(bool isHide);  // what stands at the sides makes room for it
    void UpdateLevels();                    // the player has another one to play

    void OnCreate() override { Instance = this; }
    void OnStart() override;
    void OnDestroy() override;

private:
    struct Slider {
        Ref<Node> node;
        Point way;  // out of the screen
        Point home;
    };
    void NoteHome();
    void ShowSides();
    void UpdateTaskRedPoint();
    void OnPropChange(int id);
    void UpdateFreeGoldTip();
    void OnTasksClick();

    Part<Node> _topNode{this, "TopNode"}, _bottomNode{this, "BottomNode"};
    Part<Node> _topRightNode{this, "TopRightNode"}, _topLeftNode{this, "TopLeftNode"};
    Part<Node> _levelBtn{this, "BottomNode/LevelBtn"}, _tasksBtn{this, "BottomNode/TasksBtn"};
    Part<Text> _levelText{this, "BottomNode/LevelBtn/LevelText"};
    Part<RedPoint> _taskRedPoint{this, "BottomNode/TasksBtn/GameObject/RedPoint"};
    Part<Node> _unlockEffect{this, "BottomNode/TasksBtn/DesignButton"};

    std::vector<Slider> _sliders;
    Tween _movingSequence;
    bool _isUIOut = false, _isMovingOut = false, _isMovingIn = false, _isStopDrag = false, _isStopTouch = false;
};
