// Machines that turn once for each watched video, the lucky wheel and the capsule machine: their popup, the button in
// it that plays the video, and the button at home.
#pragma once
#include "engine/clips/clip_player.h"
#include "home/pages/home_icon.h"
#include "home/pages/home_view.h"
#include "services/ads/watch_ads_btn.h"
#include "ui/popups/base_view.h"

class VideoMachineView : public BaseView {
public:
    void WatchAdFreeze();  // for 3 seconds, unless a turn begins
    // A video was watched; `countVideo` counts and reports it.
    void OnVideo(const Action& countVideo);

    void ShowPopupStyle(bool isHide) override;
    void HideStyle(std::function<void()> callBack) override;
    void OnDisable() override;

protected:
    struct Motion {
        const char* clip;
        double seconds;  // until the view is usable, or gone
    };
    VideoMachineView(Motion enter, Motion leave) : _enter(enter), _leave(leave) {}
    // Draws and grants the prize at once, so that leaving in mid-turn loses nothing.
    virtual void Pay(const Action& countVideo) = 0;
    virtual Routine Turn() = 0;  // shows how it is won; the view is usable again at its end
    virtual void OnEnter() {}    // as it begins to come in
    virtual void OnLeave() {}

    Part<Clips> _clips{this, ""};

private:
    Routine TurnOnce();

    Motion _enter, _leave;
    RoutineHandle _turning;
    Tween _resume;
    bool _isAway = true;
};

class VideoMachineBtn : public WatchAdsBtn {
public:
    VideoMachineBtn(FreeVideo kind, TAVideoAdScene scene) : WatchAdsBtn(kind), _scene(scene) {}
    void OnWatchCompleted() override;

private:
    void OnWatchClicked() override;
    void EnterStatus(WatchBtnStatus status) override;
    TAVideoAdScene _scene;
};

// Tells how many videos are left today, or when the next one may be watched.
class VideoMachineIcon : public HomeIcon {
public:
    VideoMachineIcon(FreeVideo kind, HomePopup popup) : _kind(kind), _popup(popup) {}
    bool IsOpen() override;
    void OnPress() override { OpenPopup(_popup); }
    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual void OnReady(bool) {}  // whether one can be watched now; each second

private:
    void UpdateButton();

    FreeVideo _kind;
    HomePopup _popup;
    Part<RedPoint> _redPoint{this, "GameObject/RedPoint"};
    Part<Node> _showTime{this, "ShowTime"};
    Part<Text> _cdTime{this, "ShowTime/CdTime"};
};
