// The home page: the room, with the top bars, event icons and the level and task buttons over it.
#pragma once
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/ui/button.h"
#include "rewards/fly_target.h"
#include "ui/input_block.h"
#include "ui/popups/escape_mgr.h"
#include "ui/popups/pop_type.h"
#include "ui/widgets/red_point.h"
#include "ui/widgets/top_energy_bar.h"

class BaseView;
class GuideMainView;
class RoomView;
enum class GuideID;
enum class PropID;

struct HomePopup {
    const char* view;
    PopType type = PopType::CloseAll;
    PopupStyle style = PopupStyle::Bounce;
    bool slides = true;  // the home UI slides out before it opens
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
    // Slides the UI out (unless it is out already) and opens the popup. `whenClosed` also runs if it fails to open.
    void Open(HomePopup popup, Action whenClosed = {});
    void OpenByTap(HomePopup popup);  // ignored while anything slides or the UI is out
    bool IsMoving() const;            // the UI or the pages are sliding
    // Whether taps are ignored: something slides, a popup is open, or a home task is queued or running. MainView
    // applies this to all buttons on the pages.
    bool IsBusy() const;
    // On any page: nothing moves, flies or is due, and no tutorial is up, so a popup may open by itself.
    bool IsIdle() const;

    // --- The next level
    void OnLevelClick();
    void SlideToLevel(BaseView& popup);  // from another popup
    void OpenLevelReady(double delay);   // as a tap would, unless a popup is open by then
    void NextMoveInShowLevelReady();
    void RemoveShowLevelReadyInMoveIn();
    void UpdateLevels();  // refreshes the level button

    // --- Sliding the UI. A call is dropped, with its callback, if the UI is already there or on its way there.
    void UIMoveOut(Action callback, double atPosition = PopupTime);
    void UIMoveIn(Action callback = {});
    bool IsUIOut() const { return _isUIOut; }
    bool isPlayBuildCompleted = false;  // a finished room is being celebrated: UIMoveIn is ignored
    Listeners<> OnMoveInCompleted;
    Action OnMoveInCallBack;  // called once, after the next slide-in
    void SetMoveInCallBack(Action callback) { OnMoveInCallBack = std::move(callback); }

    // --- Input lock: disables the back key and paging
    void StopTouch();
    void ResumeTouch();
    bool IsHeld() const { return _isHeld; }
    bool OnEscapeClick() override { return true; }

    FlyTarget FindFlyMainTarget(PropID item) const;
    FlyTarget AtRest(Ref<Node> button) const;  // the button, with its position when nothing is slid out
    Ref<RoomView> GetRoom() const;
    void HideCollectProgress(bool isHide);  // the icon columns move up to close the gap
    void FitLeftIcons();                    // shrinks the left column if it would reach the tasks button
    void RemoveRoleClothesGuide();          // the wardrobe tab was tapped
    void UpdateEneryBar();
    void CloseEnergyStatusChange();  // freezes the lives bar while a life flies to it
    void ResumeEnergyStatusChange();

    void OnCreate() override { Instance = this; }
    void OnStart() override;
    void OnDestroy() override;

    // Not called by the game
    void OnUpdateRewardClick() { OpenByTap({"RenewClaim"}); }

private:
    void RunOnceOut(const Action& action, bool slides);  // `slides`: slides the UI out first if it is in
    struct SlidingPanel {
        Ref<Node> node;
        Point offset;  // moves it off screen
        Point start;   // where the slide-out began
        Point Rest() const;
        Tween SlideTo(Point position, double seconds) const;  // along the axis of `offset` only
    };
    void SaveRestPositions();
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

    Part<Button> _starBtn{this, "TopNode/TopStar"}, _goldBtn{this, "TopNode/TopGold"};
    Part<TopEnergyBar> _energyBar{this, "TopNode/TopEnergy"};
    Part<Node> _goldIcon{this, "TopNode/TopGold/Icon"}, _energyIcon{this, "TopNode/TopEnergy/Icon"};
    Part<Node> _freeGoldTip{this, "TopNode/TopGold/RedPoint"}, _collectProgress{this, "TopNode/Collectionprogress"};
    Part<Node> _goldPassBtn{this, "TopRightNode/GoldPassButton"};
    std::vector<SlidingPanel> _panels;
    Tween _movingSequence;
    InputBlock _buttons;  // until the slide-out has opened its popup
    Ref<GuideMainView> _guideView;
    bool _isUIOut = false, _isMovingOut = false, _isMovingIn = false, _isHeld = false;
};
