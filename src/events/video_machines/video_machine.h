// Base classes of the lucky wheel and the capsule machine, which give one turn per rewarded video ad: the popup, its
// video button and its home icon.
#pragma once
#include "engine/clips/clip_player.h"
#include "home/pages/home_icon.h"
#include "home/pages/home_view.h"
#include "services/ads/consent_tip.h"
#include "services/ads/watch_ads_btn.h"
#include "ui/popups/base_view.h"
#include "ui/widgets/countdown.h"
#include "ui/widgets/top_bar.h"

class VideoMachineView : public BaseView {
public:
    void WatchAdFreeze();  // freezes the popup for 3 seconds, or until the end of a turn that starts meanwhile
    // Call after a completed video. `countVideo` counts it and sends the analytics event.
    void OnVideo(const Action& countVideo);
    static void UpdateCounters(PropID prize);  // a prize is granted silently, as counters wait for its flight
    void UpdateConsentTip() { _consentTip->UpdateConsentTip(); }

    void ShowPopupStyle(bool isHide) override;
    void OnShowCompleted() override;
    void HideStyle(std::function<void()> callBack) override;
    void OnDisable() override;

protected:
    struct Motion {
        const char* clip;
        double seconds;  // until the popup is usable (enter) or gone (leave)
    };
    VideoMachineView(Motion enter, Motion leave) : _enter(enter), _leave(leave) {}
    // Draws and grants the prize before the animation, so that leaving during it loses nothing. Returns the item.
    virtual PropID Pay(const Action& countVideo) = 0;
    virtual Routine Turn() = 0;  // the prize animation; the popup is frozen before it and unfrozen after
    virtual void OnEnter() {}    // at the start of the enter animation
    virtual void OnLeave() {}
    // The popup's own counter, as the home's are slid out. It is off the screen until SlideCounter(true).
    Ref<TopBar> Counter() const { return _topNode->GetBelow<TopBar>(); }
    Tween SlideCounter(bool isIn);

    Part<Clips> _clips{this, ""};
    Part<Node> _topNode{this, "TopNode"};

private:
    Routine TurnOnce();

    Part<ConsentTip> _consentTip{this, "ConsentTip"};
    Motion _enter, _leave;
    RoutineHandle _turning;
    Tween _resume;
    bool _isAway = true;
};

class VideoMachineBtn : public WatchAdsBtn {
public:
    // `pay` does what VideoMachineView::Pay does, for a player who has left the scene.
    VideoMachineBtn(FreeVideo kind, TAVideoAdScene scene, PropID (*pay)(const Action& countVideo))
        : WatchAdsBtn(kind), _scene(scene), _pay(pay) {}
    void OnWatchCompleted() override;
    Action RewardWithoutWatcher() override;

private:
    void OnWatchClicked() override;
    void EnterStatus(WatchBtnStatus status) override;
    TAVideoAdScene _scene;
    PropID (*_pay)(const Action&);
};

// Shows how many videos are left today, or the time until the next one.
class VideoMachineIcon : public HomeIcon {
public:
    VideoMachineIcon(FreeVideo kind, HomePopup popup) : _kind(kind), _popup(popup) {}
    bool IsOpen() override;
    void OnPress() override { OpenPopup(_popup); }
    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual void OnReady(bool) {}  // whether a video can be watched now

private:
    void UpdateButton();

    FreeVideo _kind;
    HomePopup _popup;
    Part<RedPoint> _redPoint{this, "GameObject/RedPoint"};
    Part<Countdown> _time{this, "ShowTime"};
};
