// The view manager of a scene: opens and closes its popups, one above the other, each on a black mask of its own.
#pragma once
#include <string>

#include "assets/res_mgr.h"
#include "ui/popups/base_view.h"
#include "ui/popups/escape_mgr.h"

class UIMgr : public Component, public IKeyEscapeEvent {
public:
    struct Fields {
        bool isMainView = false;  // the home's
    } fields;
    static inline Ref<UIMgr> Instance;

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnLateFrame() override { std::exchange(_unreported, {})(); }
    void OnDisable() override;

    // Opens "PopView/" + name. Null, and nothing has changed, when it can't be loaded. A name is on the stack once: the
    // popup on top is returned as it is, one further down is closed first.
    Ref<Node> PopView(const std::string& name, PopType type, PopupStyle style);
    void TryPrepareView(const std::string& name);  // loads it in the background
    Ref<Node> PopShopView();
    void PopGetAdsGoldView();  // the free coins, on a mask of their own and outside the stack

    void DestoryTopView(bool isClose);  // isClose: with the last one the home comes back
    void CloseTopView(bool triggerEvent);
    void OnCloseClicked();
    void ClosePopParent();
    void HidePopParent();
    void ClosePopAll() { CloseAll(false); }
    void CloseAllPopView() { CloseAll(true); }
    void DestoryParentView();     // all but the top one, at once
    void DestorySignView();       // the one below the top, at once
    void DestoryTopViewFreeze();  // the top one, at once
    void ClearAllViewStack();     // all of them, at once
    void DealViewAndMask(const ViewInfo& info, bool isClose);
    void ShowPopView(bool isClose);  // shows the top one again
    void CloseView(BaseView& view);  // this one: with its hide style on top, at once further down
    void RemoveViewInRecycle(Ref<Node> view, const std::string& name);

    // While rewards are shown, closing a popup doesn't bring back those that are open now.
    void SavePopStack();
    void ResumePopStack();

    Ref<BaseView> GetTopView() const;
    bool HasPopView() const { return bool(GetTopView()); }
    static int ViewCount() { return ResMgr::Instance ? ResMgr::Instance->ReturnViewCount() : 0; }
    void ChangeTopViewStyle(PopupStyle style);
    void RegisterCloseEvent(Action callBack) { _popViewCallBack.Add(std::move(callBack)); }  // at the next close, once

    // Blocks that are paired by hand and log an error when their time runs out. A TouchBlock needs neither.
    void SetTouchEnable(bool enable, float seconds);
    void TryStopTouchEnable(int64_t milliseconds);

    void SetAutoMoveIn(bool on) { _isAutoMoveIn = on; }
    bool IsAutoMoveIn() const { return _isAutoMoveIn; }
    Action OnAllViewClosed;                  // the home moves in again
    Delegate<std::string()> EscapeViewName;  // what the back key opens when nothing is open; "" nothing
    Ref<Node> GetUICanvasRoot() const { return node; }
    Ref<Node> GetPopUICanvasRoot() const;
    Ref<Node> ShopGoldGo;  // the counter of the open shop, where coins fly in a level

    // --- At home
    void SetTouchMoveEnable(bool enable);  // dragging the pages
    Ref<Node> GetReplayGo();               // shows how a room was built, in place of the pager
    void ShowReplay();
    void CloseReplay();

    // --- What the tutorial lays over everything
    void IsShowGuideView();                         // that of the level, as long as it has something to say
    Ref<Node> AddGuideView(Ref<Node> parent = {});  // that of the home; none in other scenes

    bool OnEscapeClick() override;

private:
    Ref<Node> GetMaskGo();
    Ref<Node> LoadView(const std::string& name, Ref<Node> mask);
    void RecycleView(const ViewInfo& info);
    void ShowAgain(const ViewInfo& info);
    void CloseAll(bool isClose);
    void OnAllViewClose();
    Routine StartTasks();

    void OnGoldBarClick();

    Ref<Node> _mainView, _replayGo, _guideGo;
    ViewInfo _currentView;
    Listeners<> _popViewCallBack;
    Listeners<> _unreported;  // callbacks that recycled popups still owed; they run once the stack has settled
    std::vector<Ref<BaseView>> _savedViews;  // on the stack at SavePopStack
    bool _isPopNext = true, _isAutoMoveIn = true;
};
