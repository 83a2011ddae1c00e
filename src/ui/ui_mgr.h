// The view manager of a scene: opens and closes its popups, one above the other, each with a dark ground of its own.
#pragma once
#include <string>

#include "ui/escape_mgr.h"
#include "ui/pop_view_mgr.h"

class UIMgr : public Component, public IKeyEscapeEvent {
public:
    struct Fields {
        bool isMainView = false;  // the home's
    } fields;
    static inline Ref<UIMgr> Instance;

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

    // Opens "PopView/" + name. None, and nothing has changed, when it can't be loaded.
    Ref<Node> PopView(const std::string& name, PopType type, PopupStyle style);
    void TryPrepareView(const std::string& name);  // loads it beside the frame
    Ref<Node> PopShopView();

    void DestoryTopView(bool isClose);  // isClose: with the last one the home comes back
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
    void RemoveViewInRecycle(Ref<Node> view, const std::string& name);

    // While rewards are shown, closing one popup doesn't bring back the one below.
    void SavePopStack();
    void ResumePopStack();

    Ref<BaseView> GetTopView() const;
    bool HasPopView() const { return bool(GetTopView()); }
    static int ViewCount() { return int(PopViewMgr::Get().Views.size()); }
    void ChangeTopViewStyle(PopupStyle style);
    void RegisterCloseEvent(Action callBack) { _popViewCallBack.Add(std::move(callBack)); }  // at the next close, once

    void SetTouchEnable(bool enable, float seconds);  // blocks touches for so long at most, or lifts one block
    void TryStopTouchEnable(int64_t milliseconds);

    void SetAutoMoveIn(bool on) { _isAutoMoveIn = on; }
    bool IsAutoMoveIn() const { return _isAutoMoveIn; }
    Action OnAllViewClosed;                  // the home moves in again
    Delegate<std::string()> EscapeViewName;  // what the back key opens when nothing is open; "" nothing
    Ref<Node> GetPopUICanvasRoot() const;
    Ref<Node> ShopGoldGo;  // the counter of the open shop, where coins fly in a level

    // --- At home
    Ref<Node> GetReplayGo();  // shows how a room was built, in place of the pager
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
    void ShowPopView(bool isClose);
    void ShowAgain(const ViewInfo& info);
    void CloseAll(bool isClose);
    Routine ShowAtFrameEnd(Ref<BaseView> view);
    Routine StartTasks();

    void OnGoldBarClick();

    Ref<Node> _mainView, _replayGo, _guideGo;
    ViewInfo _currentView;
    Listeners<> _popViewCallBack;
    bool _isPopNext = true, _isAutoMoveIn = true;
};
