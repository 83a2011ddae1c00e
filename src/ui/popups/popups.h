// Opens and closes popups on a stack, each on its own black mask. UIMgr::Instance is the scene's.
#pragma once
#include <string>

#include "ui/popups/base_view.h"
#include "ui/popups/view_stack.h"

class Popups : public Component {
public:
    void OnLateFrame() override;

    // Opens the template "PopView/" + name. Returns null and changes nothing if it can't be loaded. A name is on the
    // stack at most once: the popup on top is returned as it is, one further down is closed first.
    Ref<Node> PopView(const std::string& name, PopType type, PopupStyle style);
    // The same, but returns the popup's class.
    template <class View = BaseView>
    Ref<View> Open(const std::string& name, PopType type = PopType::Normal, PopupStyle style = PopupStyle::Bounce) {
        const Ref<Node> popup = PopView(name, type, style);
        return popup ? popup->Get<View>() : nullptr;
    }
    void TryPrepareView(const std::string& name);  // loads it in the background
    Ref<Node> PopShopView();

    // A popup closes itself with BaseView::OnCloseClicked; other code calls CloseView. The rest are steps of these, and
    // special cases.
    void DestoryTopView(bool isClose);  // isClose: call OnAllViewClosed if it was the last popup
    void CloseTopView(bool triggerEvent);
    void OnCloseClicked();
    void ClosePopParent();
    void HidePopParent();
    void ClosePopAll() { CloseAll(false); }
    void CloseAllPopView() { CloseAll(true); }
    void DestorySignView();       // the one below the top, at once
    void DestoryTopViewFreeze();  // the top one, at once
    void ClearAllViewStack();     // all of them, at once
    void DealViewAndMask(const ViewInfo& info, bool isClose);
    void ShowPopView(bool isClose);  // shows the top one again
    void CloseView(BaseView& view);  // animated if it is on top, otherwise at once
    void RemoveViewInRecycle(Ref<Node> view, const std::string& name);

    // Between these calls (while rewards are shown), closing a popup doesn't show the saved popups again.
    void SavePopStack();
    void ResumePopStack();

    Ref<BaseView> GetTopView() const;
    bool HasPopView() const { return bool(GetTopView()); }
    bool CanCoverTopView() const;  // false while hiding it would cut its animation, or a video plays
    static int ViewCount() { return ViewStack::Instance().ReturnViewCount(); }
    void ChangeTopViewStyle(PopupStyle style);
    void RegisterCloseEvent(Action callBack) { _popViewCallBack.Add(std::move(callBack)); }  // at the next close, once

    // Input blocks that must be paired by hand and log an error on timeout. Prefer an InputBlock.
    void SetTouchEnable(bool enable, float seconds);
    void TryStopTouchEnable(int64_t milliseconds);

    void SetAutoMoveIn(bool on) { _isAutoMoveIn = on; }
    Listeners<> OnOpening;   // a popup is about to open; tips close
    Action OnAllViewClosed;  // slides the home's UI back in
    Ref<Node> GetUICanvasRoot() const { return node; }
    Ref<Node> GetPopUICanvasRoot() const;
    Ref<Node> ShopGoldGo;  // the open shop's gold counter, where coins fly during a level

    // Not called by the game
    void DestoryParentView();  // all but the top one, at once
    bool IsAutoMoveIn() const { return _isAutoMoveIn; }
    void PopGetAdsGoldView();  // the free coins popup, on its own mask outside the stack

private:
    friend class BaseView;
    Ref<Node> GetMaskGo();
    Ref<Node> LoadView(const std::string& name, Ref<Node> mask);
    void RecycleView(const ViewInfo& info);
    bool IsShownNext(Ref<BaseView> below) const;  // when the popup above it closes
    void ShowAgain(const ViewInfo& info);
    void CloseAll(bool isClose);
    void OnAllViewClose();
    void OnGoldBarClick();

    // Each popup has its own mask, but the screen stays evenly dark when one follows another: the first one's mask
    // doesn't fade, and passes its darkness on when it goes.
    void OnHiding(BaseView& view);
    void KeepDarkFor(const BaseView& opening);
    void PassDarknessOn(const BaseView& gone);

    ViewInfo _currentView;
    Ref<BaseView> _hiding;  // the last one that began to hide
    Ref<BaseView> _keeper;  // hides, and keeps the screen dark for the next one
    float _darkness = 0;    // of the masks that went in this frame; the next one is no lighter
    Listeners<> _popViewCallBack;
    // Pending callbacks of recycled popups; they run late in the frame, once the stack has settled.
    Listeners<> _pendingCallbacks;
    std::vector<Ref<BaseView>> _savedViews;  // on the stack at SavePopStack
    bool _isPopNext = true, _isAutoMoveIn = true;
};
