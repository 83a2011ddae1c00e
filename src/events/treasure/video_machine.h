// Machines that turn once for each watched video, the lucky wheel and the capsule machine: their popup, the button in
// it that plays the video, and the button at home.
#pragma once
#include "engine/clips/clip_player.h"
#include "home/home_icon.h"
#include "home/home_view.h"
#include "services/watch_ads_btn.h"
#include "ui/base_view.h"

class VideoMachineView : public BaseView {
public:
    void HoldForVideo();  // takes no presses for a while
    void Release();       // there was none
    void OnVideo();       // one was watched

    void ShowPopupStyle(bool isHide) override;
    void HideStyle(std::function<void()> callBack) override;
    void OnBeforeRecycle() override { MainTaskCallBack(); }  // however it is closed
    void OnDisable() override { _isAway = true; }

protected:
    VideoMachineView(const char* enter, const char* leave) : _enter(enter), _leave(leave) {}
    virtual void Pay() = 0;      // draws and grants the prize at once: nothing that happens now takes it away
    virtual Routine Turn() = 0;  // shows how it is won. The view takes presses again at its end

    Part<Clips> _clips{this, ""};

private:
    Routine TurnOnce();

    const char *_enter, *_leave;  // clips
    RoutineHandle _turning;
    bool _isAway = true;
};

class VideoMachineBtn : public WatchAdsBtn {
public:
    VideoMachineBtn(FreeVideo kind, TAVideoAdScene scene) : WatchAdsBtn(kind), _scene(scene) {}
    void OnWatchCompleted() override;
    void OnWatchCancel() override;
    void OnWatchFail() override;

private:
    void OnWatchClicked() override;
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
    void OnSecond();

    FreeVideo _kind;
    HomePopup _popup;
    Part<RedPoint> _redPoint{this, "GameObject/RedPoint"};
    Part<Node> _showTime{this, "ShowTime"};
    Part<Text> _cdTime{this, "ShowTime/CdTime"};
};
