// The base of every popup. UIMgr opens and closes it; what a popup does differently it overrides.
#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/ui/button.h"
#include "ui/popups/pop_type.h"
#include "ui/touch_block.h"
#include "ui/widgets/top_bars.h"

class BaseView : public Component {
public:
    PopupStyle Style = PopupStyle::None;
    Ref<Node> PopMask;                // the black mask, its parent
    Listeners<> OnDidDismiss;         // once, when it has closed, in whatever way; not when it is only covered
    Delegate<bool()> OnBlackClicked;  // true: a press beside it, or the back key, has been dealt with

    // --- What a popup may say about itself
    virtual bool IsButtonEnable() const { return _isInit && !IsFreeze(); }
    virtual bool IsNeedConClude() const { return true; }         // kept for the next opening
    virtual bool IsAllowBlankClick() const { return true; }      // a press beside it closes it
    virtual bool IsNeedStopEventSystem() const { return true; }  // nothing can be touched while it goes
    virtual bool IsAllowEscClick() const { return true; }
    virtual bool IsShowBlackMark() const { return true; }
    // Whether hiding it now would cut something short: it moves in or out, runs a coroutine, or plays a clip whose
    // events are still to come. A popup with an endless coroutine overrides this.
    virtual bool IsInShow() const;

    // --- What happens to it
    virtual void StartInit() { _isInit = true; }  // before it is first shown
    virtual void ReinvokeInOnEnable();            // each time it is opened or shown again
    virtual void OnCloseClicked();
    virtual void FreezeOperation() {}   // whenever it freezes
    virtual void RecoverOperation() {}  // whenever it becomes normal
    virtual void OnShowCompleted();
    virtual void OnBeforeRecycle() {}
    virtual void AfterShowPopup();
    virtual void ShowPopupStyle(bool isHide);  // isHide: it was only hidden
    virtual void OnBeforeHideView();
    virtual void HidePopupStyle(std::function<void()> callBack);  // an override only has to call back in the end
    virtual void HideInFade();                                    // while a bounce goes, shortly before its end
    virtual void HideStyle(std::function<void()> callBack);       // of the style Custom
    virtual void HideEndCallBack();
    virtual void MainTaskCallBack() { InvokeMainTaskCallBack(); }  // the home's queue may go on

    void OnStart() override;
    void OnFrame() override;

    // --- For everybody
    bool IsFreeze() const { return _viewState == ViewState::Freeze; }
    bool IsOnStack() const;
    bool IsHiding() const { return bool(_hideCallBack); }
    void ChangeViewState(ViewState state);
    void SwichViewState() { IsFreeze() ? FreezeOperation() : RecoverOperation(); }
    void SetBlackCallback(Delegate<bool()> call) { OnBlackClicked = std::move(call); }
    void SetAnyClick(bool any) { _isAnyClick = any; }  // a press anywhere counts as one beside it
    void StopRaycast() { _isNeedRaycast = false; }
    void AllowRaycast() { _isNeedRaycast = true; }
    void Show();  // as it was hidden by another popup
    void Hide();
    void CloseViewOnIntercept();                                             // a press beside it, or the back key
    void InvokeCloseEvent();                                                 // as if its "Close" was pressed
    void InitButton(const std::string& name, std::function<void()> action);  // while IsButtonEnable
    // Replaces an earlier one. One that is still pending runs when the popup leaves the stack.
    void RegisterMainTaskCallBackEvent(Action callBack);
    Action TakeMainTask() { return std::exchange(_mainTaskCallBack, {}); }  // for a show that outlasts the popup
    void InvokeMainTaskCallBack();
    void HandMainTaskTo(Ref<Node> next);  // the popup that follows ends it

    void ShowGoldBar(bool = true) { TopBars::Show(PopMask, BarKind::Gold); }
    void ShowStarBar() { TopBars::Show(PopMask, BarKind::Star); }
    void ShowAttireBar() { TopBars::Show(PopMask, BarKind::Attire); }
    void ShowEnergyBar(bool clickEnable) { TopBars::Show(PopMask, BarKind::Energy, clickEnable); }
    void HideAllBar() { TopBars::HideAll(PopMask); }
    void HideMaskFade(double duration) { FadeMask(0, duration); }

protected:
    void BindingCloseEvent();
    void SetMaskAlpha(float alpha);
    Tween FadeMask(float alpha, double seconds);

private:
    friend class UIMgr;
    void BeginDelayAppleImage();  // around its activation
    void StartDelayApplyImage();
    Routine ApplyImagesAtFrameEnd();
    void BeginHide(std::function<void()> callBack);
    void EndHide();  // at once, if it is hiding
    void FinishHide();
    void DropMotion();  // a show or hide under way ends without its callbacks
    void Resume();      // the popup above it has closed
    static Routine ThawAfterShow(Ref<BaseView> view);
    void OnButtonClicked(const std::string& name);

    std::map<std::string, std::function<void()>> _buttonEvents;
    Action _mainTaskCallBack;
    std::function<void()> _hideCallBack;  // while it goes
    int _hideCount = 0;                   // tells the end of this hide from that of an earlier one
    TouchBlock _hideBlock;
    Tween _motion;
    ViewState _viewState = ViewState::Normal;
    bool _isInit = false, _isNeedRaycast = true, _isAnyClick = false;
    bool _isCovered = false;  // its last hide left it on the stack
    bool _isEndingHide = false, _isResuming = false;
};

// A popup that its "Quit" button closes too.
class CloseViewBehavior : public BaseView {
public:
    void StartInit() override;

private:
    void OnQuitClick();
};
