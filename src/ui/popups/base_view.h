// Base class of every popup. UIMgr opens and closes it; subclasses override the hooks below.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/ui/button.h"
#include "ui/input_block.h"
#include "ui/popups/pop_type.h"
#include "ui/widgets/top_bars.h"

class BaseView : public Component {
public:
    // How it is shown and hidden. A slide in counts once: after it the popup leaves with a Bounce.
    PopupStyle Style = PopupStyle::None;
    Ref<Node> PopMask;                // the black mask, which is its parent node
    Listeners<> OnDidDismiss;         // called once when it closes in any way; not when it is only covered
    Delegate<bool()> OnBlackClicked;  // handles a tap outside or the back key; return true to skip the default close

    // --- Options
    virtual bool IsButtonEnable() const { return _isInit && !IsFreeze(); }
    virtual bool IsNeedConClude() const { return true; }         // cache the instance for the next opening
    virtual bool IsAllowBlankClick() const { return true; }      // a tap outside closes it
    virtual bool IsNeedStopEventSystem() const { return true; }  // block input during the close animation
    virtual bool IsAllowEscClick() const { return true; }
    virtual bool IsShowBlackMark() const { return true; }
    // Whether hiding it now would interrupt something: a transition, a coroutine, or a clip with pending events. A
    // popup with an endless coroutine overrides this.
    virtual bool IsInShow() const;

    // --- Lifecycle hooks. Opening calls ReinvokeInOnEnable (with StartInit the first time), ShowPopupStyle, then
    // OnShowCompleted. Closing calls HidePopupStyle, OnBeforeRecycle, then HideEndCallBack.
    virtual void StartInit() { _isInit = true; }  // before it is first shown
    virtual void ReinvokeInOnEnable();            // each time it is opened or shown again
    virtual void OnCloseClicked();
    virtual void FreezeOperation() {}   // whenever it freezes
    virtual void RecoverOperation() {}  // whenever it becomes normal
    virtual void OnShowCompleted();
    virtual void OnBeforeRecycle() {}
    virtual void AfterShowPopup();
    virtual void ShowPopupStyle(bool isHide);  // isHide: shown again after being hidden
    virtual void OnBeforeHideView();
    virtual void HidePopupStyle(std::function<void()> callBack);  // an override must call `callBack` when done
    virtual void HideInFade();                                    // shortly before a Bounce hide ends
    virtual void HideStyle(std::function<void()> callBack);       // the hide animation of PopupStyle::Custom
    virtual void HideEndCallBack();
    virtual void MainTaskCallBack() { InvokeMainTaskCallBack(); }  // lets the home's task queue continue

    void OnStart() override;
    void OnFrame() override;

    // --- State and operations
    bool IsFreeze() const { return _viewState == ViewState::Freeze; }
    bool IsOnStack() const;
    bool IsHiding() const { return _hide && !_hide->isEnding; }
    void ChangeViewState(ViewState state);
    void SwichViewState();  // calls FreezeOperation or RecoverOperation
    void SetBlackCallback(Delegate<bool()> call) { OnBlackClicked = std::move(call); }
    void SetAnyClick(bool any) { _isAnyClick = any; }  // a tap anywhere counts as a tap outside
    void StopRaycast() { _isNeedRaycast = false; }
    void AllowRaycast() { _isNeedRaycast = true; }
    void Show();  // reactivates it after Hide
    void Hide();
    Ref<BaseView> SlideTo(const std::string& name);  // slides out as the other one slides in; closes all popups
    void CloseViewOnIntercept();                     // handles a tap outside or the back key
    void InvokeCloseEvent();                         // clicks its "Close" button
    void InitButton(const std::string& name, std::function<void()> action);  // taps count only while IsButtonEnable
    // Sets the `done` callback of a home task, replacing any earlier one. If still pending, it runs when the popup
    // leaves the stack.
    void RegisterMainTaskCallBackEvent(Action callBack);
    Action TakeMainTask() { return std::exchange(_mainTaskCallBack, {}); }  // for animations that outlive it
    void InvokeMainTaskCallBack();
    void HandMainTaskTo(Ref<BaseView> next);  // the next popup completes the task instead

    void ShowGoldBar(bool = true) { TopBars::Show(PopMask, BarKind::Gold); }
    void ShowStarBar() { TopBars::Show(PopMask, BarKind::Star); }
    void ShowAttireBar() { TopBars::Show(PopMask, BarKind::Attire); }
    void ShowEnergyBar(bool clickEnable) { TopBars::Show(PopMask, BarKind::Energy, clickEnable); }
    void HideAllBar() { TopBars::HideAll(PopMask); }
    void HideMaskFade(double duration) { FadeMask(0, duration); }

protected:
    void BindingCloseEvent();
    // These change nothing while one popup's mask keeps the screen dark for the next.
    void SetMaskAlpha(float alpha);
    Tween FadeMask(float alpha, double seconds);

private:
    friend class Popups;
    struct HideState {
        std::function<void()> callBack;
        bool isCovered;         // it stays on the stack
        InputBlock block;       // during the animation
        bool isEnding = false;  // `callBack` is running
    };
    float Darkness() const;       // opacity of its mask
    void BeginDelayAppleImage();  // batches atlas updates while the popup is activated
    void StartDelayApplyImage();
    Routine ApplyImagesAtFrameEnd();
    void BeginHide(std::function<void()> callBack);
    void EndHide();  // finishes a running hide animation at once
    void FinishHide();
    void DropMotion();  // cancels a running transition without its callbacks
    void Resume();      // the popup above it has closed
    static Routine UnfreezeAfterResume(Ref<BaseView> view);
    void OnButtonClicked(const std::string& name);

    std::map<std::string, std::function<void()>> _buttonEvents;
    Action _mainTaskCallBack;
    std::shared_ptr<HideState> _hide;  // null unless it is being hidden
    Tween _motion;
    ViewState _viewState = ViewState::Normal;
    bool _isInit = false, _isNeedRaycast = true, _isAnyClick = false, _isResuming = false;
};
