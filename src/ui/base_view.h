// The base of every popup. UIMgr opens and closes it; what a popup does differently it overrides.
#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/ui/button.h"
#include "ui/pop_type.h"
#include "ui/top_bars.h"

class BaseView : public Component {
public:
    PopupStyle Style = PopupStyle::None;
    Ref<Node> PopMask;                // the darkness behind it, its parent
    Listeners<> OnDidDismiss;         // once, when it has gone from sight
    Delegate<bool()> OnBlackClicked;  // true: a press beside it, or the back key, has been dealt with

    // --- What a popup may say about itself
    virtual bool IsButtonEnable() const { return _isInit && !IsFreeze(); }
    virtual bool IsNeedConClude() const { return true; }         // kept for the next opening
    virtual bool IsAllowBlankClick() const { return true; }      // a press beside it closes it
    virtual bool IsNeedStopEventSystem() const { return true; }  // nothing can be touched while it goes
    virtual bool IsAllowEscClick() const { return true; }
    virtual bool IsShowBlackMark() const { return true; }

    // --- What happens to it
    virtual void StartInit() { _isInit = true; }  // before it is first shown
    virtual void ReinvokeInOnEnable();            // each time it is opened or shown again
    virtual void OnCloseClicked();
    virtual void OnShowCompleted();
    virtual void OnBeforeRecycle() {}
    virtual void AfterShowPopup();
    virtual void ShowPopupStyle(bool isHide);  // isHide: it was only hidden
    virtual void OnBeforeHideView();
    virtual void HidePopupStyle(std::function<void()> callBack);
    virtual void HideInFade();                               // while a bounce goes, shortly before its end
    virtual void HideStyle(std::function<void()> callBack);  // of the style Custom
    virtual void HideEndCallBack();
    virtual void MainTaskCallBack() { InvokeMainTaskCallBack(); }  // the home's queue may go on

    void OnStart() override;
    void OnFrame() override;

    // --- For everybody
    bool IsFreeze() const { return _viewState == ViewState::Freeze; }
    void ChangeViewState(ViewState state) { _viewState = state; }
    void SetAnyClick(bool any) { _isAnyClick = any; }  // a press anywhere counts as one beside it
    void StopRaycast() { _isNeedRaycast = false; }
    void AllowRaycast() { _isNeedRaycast = true; }
    void Show();  // as it was hidden by another popup
    void Hide();
    void EndHide();               // at once, if it is on its way out
    void DropMotion();            // whatever is under way ends without a word
    void CloseViewOnIntercept();  // a press beside it, or the back key
    void InvokeCloseEvent();      // as if its "Close" was pressed
    void InitButton(const std::string& name, std::function<void()> action);  // while IsButtonEnable
    void RegisterMainTaskCallBackEvent(Action callBack);                     // takes the place of an earlier one
    void InvokeMainTaskCallBack();
    void HandMainTaskTo(Ref<Node> next);  // the popup that follows ends it

    void ShowGoldBar(bool = true) { TopBars::Show(PopMask, BarKind::Gold); }
    void ShowStarBar() { TopBars::Show(PopMask, BarKind::Star); }
    void ShowAttireBar() { TopBars::Show(PopMask, BarKind::Attire); }
    void ShowEnergyBar(bool clickEnable) { TopBars::Show(PopMask, BarKind::Energy, clickEnable); }
    void HideAllBar() { TopBars::HideAll(PopMask); }

protected:
    void SetMaskAlpha(float alpha);
    Tween FadeMask(float alpha, double seconds);

private:
    friend class UIMgr;
    void BeginMotion();  // a show that is still under way ends without its callbacks, a hide with them
    void FinishHide();

    std::map<std::string, std::function<void()>> _buttonEvents;
    Action _mainTaskCallBack;
    std::function<void()> _hideCallBack;  // while it goes
    Tween _motion;
    ViewState _viewState = ViewState::Normal;
    bool _isInit = false, _isNeedRaycast = true, _isAnyClick = false;
};
