// The home page: the room, and over it the bars, icons and buttons that lead elsewhere.
#pragma once
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "rewards/fly_target.h"
#include "ui/popups/escape_mgr.h"
#include "ui/popups/pop_type.h"
#include "ui/widgets/red_point.h"

class GuideMainView;
class RoomView;
enum class GuideID;
enum class PropID;

struct HomePopup {
    const char* view;
    PopType type = PopType::CloseAll;
    PopupStyle style = PopupStyle::Bounce;
    bool slides = true;  // the interface slides out for it
};

class HomeView final : public Component, public IKeyEscapeEvent {
public:
    static constexpr double PopupTime = 0.22;  // seconds into the slide at which a popup opens
    struct Fields {
        Ref<Node> room;
        float moveTime = 0.5f;  // seconds
    } fields;
    static inline Ref<HomeView> Instance;

    // --- Popups
    // Slides the interface out and opens it; at once when the interface is out already. Calls back when it has closed.
    void Open(HomePopup popup, Action whenClosed = {});
    void OpenByTap(HomePopup popup);        // ignored while anything slides, and while the interface is out
    Routine OpenAndWait(const char* view);  // until it has closed
    bool IsMoving() const;                  // the interface or the pages
    // Presses at home don't count: something moves, a popup is open, or a task waits or runs. MainView applies this to
    // all buttons on the pages.
    bool IsBusy() const;

    // --- The next level
    void OnLevelClick();
    void OpenLevel(PopType type, PopupStyle style);  // from another popup
    void OpenLevelReady(double delay);               // as a tap would, unless a popup is open by then
    void NextMoveInShowLevelReady();
    void RemoveShowLevelReadyInMoveIn();
    void UpdateLevels();  // the player has another one to play

    // --- The slide. A call that doesn't fit is dropped, with its callback.
    void UIMoveOut(Action callback, double atPosition = PopupTime);
    void UIMoveIn(Action callback = {});
    bool IsUIOut() const { return _isUIOut; }
    bool isPlayBuildCompleted = false;  // a finished room is being celebrated: UIMoveIn is ignored
    Listeners<> OnMoveInCompleted;
    Action OnMoveInCallBack;  // the next time only
    void SetMoveInCallBack(Action callback) { OnMoveInCallBack = std::move(callback); }

    // --- Holding the player: the back key and paging do nothing
    void StopTouch();
    void ResumeTouch();
    bool IsHeld() const { return _isHeld; }
    bool OnEscapeClick() override { return true; }

    FlyTarget FindFlyMainTarget(PropID item) const;
    FlyTarget AtRest(Ref<Node> button) const;  // with its position when the interface and the page are in
    Ref<RoomView> GetRoom() const;
    void HideCollectProgress(bool isHide);  // the icon columns move up into its place
    void UpdateEneryBar();
    void CloseEnergyStatusChange();  // the lives bar stands still while a life flies to it
    void ResumeEnergyStatusChange();
    void OnUpdateRewardClick() { OpenByTap({"RenewClaim"}); }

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
    void InitSpacingByOffset();
    void UpdateLevelBtmImage();
    void UpdateTaskRedPoint();
    void OnPropAddEvent(int id);
    void OnPropUseEvent(int id);
    void OnAdsCacheVideoOK(int isFirst);
    void UpdateFreeGoldTip();
    void OnMoveInLevelClick() { OpenLevelReady(0); }
    void OnTasksClick();
    Routine DelayShowGuideView(GuideID step, Ref<Node> button);
    void JudgeGuide();
    void RemoveGuideView();

    Part<Node> _topNode{this, "TopNode"}, _bottomNode{this, "BottomNode"};
    Part<Node> _topRightNode{this, "TopRightNode"}, _topLeftNode{this, "TopLeftNode"};
    Part<Node> _levelBtn{this, "BottomNode/LevelBtn"}, _tasksBtn{this, "BottomNode/TasksBtn"};
    Part<Text> _levelText{this, "BottomNode/LevelBtn/LevelText"};
    Part<RedPoint> _taskRedPoint{this, "BottomNode/TasksBtn/GameObject/RedPoint"};
    Part<Node> _unlockEffect{this, "BottomNode/TasksBtn/DesignButton"};
    Part<Animator> _unlockAnimator{this, "BottomNode/TasksBtn"};

    std::vector<Slider> _sliders;
    Tween _movingSequence;
    Ref<GuideMainView> _guideView;
    bool _isUIOut = false, _isMovingOut = false, _isMovingIn = false, _isHeld = false;
};
