/*
 * Opens and closes popups on a stack, each placed under a black mask from a pool. PopView deals
 * with the popup on top, takes a mask, attaches the instance, starts its show animation and pushes
 * it. Closing pops the entry first, plays the hide animation, then recycles popup and mask and
 * shows the popup below unless another has opened. Callbacks owed by a recycled popup wait for
 * OnLateFrame. _hiding, _keeper and _darkness let one mask keep the screen dark until the next
 * takes over.
 */
#include "ui/popups/popups.h"

#include <algorithm>

#include "assets/res_mgr.h"
#include "assets/sound_base.h"
#include "core/log_help.h"
#include "engine/scene/world.h"
#include "foundation/analytics/ta_events.h"
#include "foundation/saves/runtime_data.h"
#include "ui/event_system_helper.h"
#include "ui/input_block.h"
#include "ui/popups/pop_view_mgr.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr int MostClosedAtOnce = 11;
constexpr float Dark = 0.7f;  // a mask that is still fading in keeps nothing dark
constexpr char MaskKey[] = "View/BlackMask.prefab";

std::string KeyOf(const std::string& name) {
    return "PopView/" + name + ".prefab";
}

ResMgr& Resources() {
    return *ResMgr::Instance;
}

ViewStack& Stack() {
    return ViewStack::Instance();
}

ViewInfo StackTop() {
    return Stack().PeekViewStack();
}

Ref<BaseView> InstanceOf(const std::string& name) {
    const std::string key = KeyOf(name);
    InstantiateGroup& group = Resources().InstantiateGroup;
    if (group.IsReady(key) && !group.GetOrWait(key)) group.ReleaseOne(key);  // destroyed with the previous scene
    const Ref<Node> instance = group.GetOrWait(key);
    return instance ? instance->Get<BaseView>() : nullptr;
}

}  // namespace

void Popups::OnLateFrame() {
    // The list is emptied before it runs, so what a callback queues waits for the next late frame.
    std::exchange(_pendingCallbacks, {})();
    // The darkness handed from one popup to the next counts only within one frame.
    _darkness = 0;
}

Ref<Node> Popups::GetPopUICanvasRoot() const {
    const Ref<Node> canvas = World::FindTagged("PopCanvas");
    return canvas ? canvas : node;
}

// --- Opening

Ref<Node> Popups::PopView(const std::string& name, PopType type, PopupStyle style) {
    Ref<BaseView> view = InstanceOf(name);
    if (!view) {
        Resources().InstantiateGroup.ReleaseOne(KeyOf(name));  // so that the next opening tries again
        LogError("PopView no find ->{}", name);
        return nullptr;
    }
    // Ends a hide that is still running. Its callback may destroy an uncached popup, which is why
    // `view` is tested again below.
    view->EndHide();
    const bool closesTop = type == PopType::CloseParent || type == PopType::CloseAll;
    // Already open on top, so it is left as it is. CloseParent and CloseAll go on instead, since
    // they replace the top even when it is the same popup.
    if (view && StackTop().View == view && view->node->IsActive() && !closesTop) return view->node;
    OnOpening();
    switch (type) {
        case PopType::Normal:
        case PopType::HideParent:
            HidePopParent();
            break;
        case PopType::CloseParent:
            ClosePopParent();
            break;
        case PopType::CloseAll:
            ClosePopAll();
            break;
        default:
            break;
    }
    if (view) view->EndHide();  // the popup may be replacing itself
    // A popup has one place on the stack: if it was open further down, that entry and its mask are
    // given up before it opens anew.
    if (view) RecycleView(Stack().RemoveFromViewStack(view.Get()));
    // Taken after the recycling above, so a mask that was just given back can be used at once.
    const Ref<Node> mask = GetMaskGo();
    mask->SetOn(true);
    const Ref<Node> opened = LoadView(name, mask);
    view = opened->Get<BaseView>();  // a new instance if the popup was open and isn't cached
    if (const Ref<Image> image = mask->Get<Image>()) image->SetEnabled(view->IsShowBlackMark());
    // It no longer counts as saved by SavePopStack, so it comes back when a popup above it closes.
    std::erase(_savedViews, view);
    view->PopMask = mask;
    view->StopRaycast();
    view->Style = style;
    if (!opened->IsActive()) {
        view->BeginDelayAppleImage();
        opened->SetOn(true);
        view->StartDelayApplyImage();
    }
    view->ReinvokeInOnEnable();
    opened->SetSiblingIndex(opened->Parent()->ChildCount());
    opened->SetName(name);
    _currentView = {view, name};
    // Decided before the show animation starts, because changes to the new mask have no effect
    // while another one keeps the screen dark.
    KeepDarkFor(*view);
    view->ShowPopupStyle(false);
    Stack().PushViewStack({view, name});
    return opened;
}

Ref<Node> Popups::GetMaskGo() {
    Ref<Node> mask = Stack().PopMaskStack();
    const Ref<Node> canvas = GetPopUICanvasRoot();
    if (mask) {
        mask->SetParent(canvas, Keep::Local);
    } else {
        mask = Resources().PrefabGroup.GetOrWait(MaskKey)->Copy(canvas);
        mask->SetName("BlackMask");
        mask->SetOn(false);
        const Ref<Node> gold = mask->Find("Top/TopNode/TopGold");
        const Ref<Button> button = gold ? gold->Get<Button>() : nullptr;
        if (button)
            button->onClick.Add([] { UIMgr::Instance->OnGoldBarClick(); });  // masks outlive their first manager
    }
    if (World::SceneName() == "Main") TopBars::ResetAll(mask);
    // Last among the siblings, so the new popup covers the earlier ones.
    mask->SetSiblingIndex(canvas->ChildCount());
    return mask;
}

Ref<Node> Popups::LoadView(const std::string& name, Ref<Node> mask) {
    const Ref<Node> view = Resources().InstantiateGroup.GetOrWait(KeyOf(name));
    view->SetParent(mask, Keep::Local);
    // A cached popup may still have the position, scale and opacity its last hide animation left.
    view->SetPosition({0, 0});
    view->SetScale(1);
    view->SetAlpha(1);
    return view;
}

void Popups::TryPrepareView(const std::string& name) {
    Resources().PrefabGroup.TryPrepare(MaskKey);
    Resources().InstantiateGroup.TryPrepare(KeyOf(name));
}

Ref<Node> Popups::PopShopView() {
    const Ref<Node> shop = PopView("ShopView", PopType::Normal, PopupStyle::Custom);
    if (!shop) return nullptr;
    if (const Ref<Node> close = shop->Find("Close")) close->SetOn(true);
    SoundBase::Play("alert_show");
    return shop;
}

bool Popups::CanCoverTopView() const {
    const Ref<BaseView> top = GetTopView();
    return !IsBlocked(Input::Buttons) && !(top && (top->IsFreeze() || top->IsInShow()));
}

void Popups::OnGoldBarClick() {
    if (!CanCoverTopView()) return;
    // Set before the shop opens, because opening it hides this popup in whatever style it has
    // then.
    ChangeTopViewStyle(PopupStyle::None);
    PopShopView();
}

// --- Popups outside the stack

void Popups::PopGetAdsGoldView() {
    const Ref<BaseView> view = InstanceOf("FreeCoins");
    // This popup never enters the stack or _currentView, so being active is the only sign that it
    // is already open.
    if (!view || view->node->IsActive()) return;
    OnOpening();
    if (const Ref<BaseView> below = GetTopView()) below->ShowGoldBar();
    const Ref<Node> mask = GetMaskGo();
    mask->SetOn(true);
    if (const Ref<Image> image = mask->Get<Image>()) image->SetEnabled(true);
    // CloseView recognises a popup outside the stack by its mask.
    view->PopMask = mask;
    view->Style = PopupStyle::None;
    LoadView("FreeCoins", mask)->SetOn(true);
    view->node->SetName("FreeCoins");
    view->ReinvokeInOnEnable();
    view->ShowPopupStyle(false);  // darkens the mask: a pooled one has faded out
}

// --- The dimmer

void Popups::OnHiding(BaseView& view) {
    _hiding = &view;
    // No keeper for a popup that is only covered, for a mask that isn't dark enough (0.6 is below
    // 0.7), or for MoveOutRight, where the next popup slides in at the same time.
    if (view.IsOnStack() || view.Darkness() < Dark || view.Style == PopupStyle::MoveOutRight) return;
    const Ref<BaseView> below = StackTop().View;
    const bool isBack = below && IsShownNext(below) && !below->node->IsActive() && below->IsShowBlackMark();
    // The mask stays dark only if something is likely to follow: a hidden popup below that comes
    // back with a mask, or a waiting callback that may open one.
    if (isBack || _popViewCallBack.Size() > 0) _keeper = &view;
}

void Popups::KeepDarkFor(const BaseView& opening) {
    if (_keeper || !_hiding || !opening.IsShowBlackMark()) return;
    // The popup being replaced is still animating with a dark mask, so that mask stays until it is
    // recycled.
    if (_hiding->IsHiding() && _hiding->Darkness() >= Dark) _keeper = _hiding;
}

void Popups::PassDarknessOn(const BaseView& gone) {
    // Several popups can go in one frame and the darkest counts: 0.7 followed by 0.2 leaves 0.7.
    _darkness = std::max(_darkness, gone.Darkness());
    if (_keeper.Get() != &gone) return;
    // Cleared first, because SetMaskAlpha does nothing while a keeper is set.
    _keeper = {};
    const Ref<BaseView> next = _currentView.View;
    if (next && next.Get() != &gone && !next->IsHiding()) next->SetMaskAlpha(_darkness);
}

// --- Closing

void Popups::RecycleView(const ViewInfo& info) {
    const Ref<BaseView> view = info.View;
    if (!view) return;
    view->DropMotion();
    // Reads the opacity of the mask, so it must come before the mask is taken away and cleared.
    PassDarknessOn(*view);
    view->HideAllBar();
    view->OnBeforeRecycle();
    // Queued, not called, so that it can't open or close popups in the middle of a stack change.
    if (Action done = view->TakeMainTask()) _pendingCallbacks.Add(std::move(done));
    // Moving the listeners out leaves none to be called a second time. A popup that is being
    // hidden is left out here.
    if (!view->_hide) _pendingCallbacks.Add([dismissed = std::exchange(view->OnDidDismiss, {})] { dismissed(); });
    if (_currentView.View == view) _currentView = {};
    const Ref<Node> mask = std::exchange(view->PopMask, nullptr);
    if (view->IsNeedConClude()) {
        PopViewMgr::Get().ViewConclude(view->node);
    } else {
        RemoveViewInRecycle(view->node, info.ViewName);
    }
    if (!mask) return;
    // A cached popup has been moved out from under the mask by now, so the mask goes into the pool
    // without it.
    PopViewMgr::Get().MaskConclude(mask);
    Stack().PushMaskStack(mask);
}

void Popups::RemoveViewInRecycle(Ref<Node> view, const std::string& name) {
    if (view) view->Destroy();
    // The group's entry goes with the node, so the next opening makes a new instance.
    Resources().InstantiateGroup.ReleaseOne(KeyOf(name));
}

void Popups::DestoryTopView(bool isClose) {
    // Popped before the hide starts, so `below` is the popup that comes next and the closing one
    // counts as off the stack.
    const ViewInfo top = Stack().PopViewStack(), below = StackTop();
    if (!top) return;
    const Ref<BaseView> next = below.View;
    const PopupStyle style = top.View->Style;
    // The next popup bounces back in after a Custom one, or after a None one unless it is Custom
    // itself. None over None gives Bounce, None over Custom keeps Custom, and a top with Bounce
    // changes nothing.
    if (next && (style == PopupStyle::Custom || (style == PopupStyle::None && next->Style != PopupStyle::Custom))) {
        next->Style = PopupStyle::Bounce;
    }
    // With a MoveOut style the next popup is shown by the caller or further down, not when the hide ends.
    const bool recyclesOnly = style == PopupStyle::MoveOutLeft || style == PopupStyle::MoveOutRight;
    const Ref<Popups> self = this;
    top.View->BeginHide([self, top, isClose, recyclesOnly] {
        // The manager may be gone by the time the animation ends.
        if (!self) return;
        if (recyclesOnly) {
            self->RecycleView(top);
        } else {
            self->DealViewAndMask(top, isClose);
        }
    });
    // Both slide at once, so the next popup is shown now and the callback above only recycles.
    if (style == PopupStyle::MoveOutRight && next) {
        next->Style = PopupStyle::MoveInLeft;
        ShowAgain(below);
    }
}

void Popups::DealViewAndMask(const ViewInfo& info, bool isClose) {
    RecycleView(info);
    // Taken out before it runs, so a callback it sets stays for the next close. It may also open a
    // popup, which the check below notices.
    std::exchange(_popViewCallBack, {})();
    if (_currentView.View) return;  // opened while this one was hiding; shown again it would bounce in a second time
    if (IsShownNext(StackTop().View)) ShowPopView(isClose);
}

bool Popups::IsShownNext(Ref<BaseView> below) const {
    // After SavePopStack the saved popups stay hidden. With A and B saved and C and D opened
    // later, closing D brings back C, but closing C doesn't bring back B.
    return _isPopNext || (below && std::ranges::count(_savedViews, below) == 0);
}

void Popups::ShowAgain(const ViewInfo& info) {
    // Its own mask may already be on screen, so the darkness carried on is at least that.
    if (info.View->node->IsActive()) _darkness = std::max(_darkness, info.View->Darkness());
    _currentView = info;
    info.View->Resume();
}

void Popups::ShowPopView(bool isClose) {
    if (const ViewInfo top = StackTop()) {
        ShowAgain(top);
    } else if (isClose) {
        // Reported only for a real close; ResumePopStack passes false and stays silent on an empty
        // stack.
        OnAllViewClose();
    }
}

void Popups::OnAllViewClose() {
    Runtime().ShopOpenScene = TAPayScene::MainCoinStore;
    if (_isAutoMoveIn) OnAllViewClosed();
}

void Popups::CloseView(BaseView& view) {
    if (StackTop().View.Get() == &view) return DestoryTopView(true);
    // A popup below the top goes without a hide animation. One with neither an entry nor a mask is
    // already closed, and recycling the empty info does nothing.
    const ViewInfo info = Stack().RemoveFromViewStack(&view);
    if (info || !view.PopMask) return RecycleView(info);
    RecycleView({&view, view.node->Name()});  // it was shown outside the stack
}

void Popups::CloseTopView(bool triggerEvent) {
    const Ref<BaseView> top = GetTopView();
    if (!top) return;
    if (triggerEvent) {
        // The popup's own close handling runs this way; the other branch skips it and closes
        // directly unless buttons are blocked.
        top->InvokeCloseEvent();
    } else {
        OnCloseClicked();
    }
}

void Popups::OnCloseClicked() {
    if (!IsBlocked(Input::Buttons)) DestoryTopView(true);
}

void Popups::ClosePopParent() {
    if (HasPopView()) DestoryTopView(true);
}

void Popups::HidePopParent() {
    const Ref<BaseView> view = StackTop().View;
    if (!view || !view->node->IsActive() || view->IsHiding()) return;
    // Nothing is popped, so the popup is only covered and can return when the one above it closes.
    view->BeginHide([view] {
        if (view) view->Hide();
    });
}

// Close the lower popups first: a top popup that hides instantly would show them again.
void Popups::CloseAll(bool isClose) {
    // With A, B and C open, C is set aside, B and A are recycled, and C is put back to hide with
    // nothing below it.
    const ViewInfo top = Stack().PopViewStack();
    if (!top) return;
    int closed = 0;
    for (; closed < MostClosedAtOnce && ViewCount() > 0; closed++) RecycleView(Stack().PopViewStack());
    if (closed == MostClosedAtOnce) LogError("ClosePopAll Fail!!!");
    Stack().PushViewStack(top);
    DestoryTopView(isClose);
}

void Popups::ClearAllViewStack() {
    // The count is taken once, so a popup pushed by a recycle hook can't prolong the loop.
    for (int i = ViewCount(); i > 0; i--) RecycleView(Stack().PopViewStack());
}

void Popups::DestoryParentView() {
    if (ViewCount() < 2) return;
    const ViewInfo top = Stack().PopViewStack();
    ClearAllViewStack();
    Stack().PushViewStack(top);
}

// Found by name, because another popup may have opened over its gift.
void Popups::DestorySignView() {
    const std::vector<ViewInfo>& stack = Stack().Views();
    const auto sign = std::ranges::find(stack, "SignView", &ViewInfo::ViewName);
    // If another popup lies over it, _currentView is still set and nothing is shown again.
    if (sign != stack.end()) DealViewAndMask(Stack().RemoveFromViewStack(sign->View.Get()), true);
}

void Popups::DestoryTopViewFreeze() {
    // Recycles at once, without the hide animation DestoryTopView would start.
    DealViewAndMask(Stack().PopViewStack(), true);
}

void Popups::SavePopStack() {
    if (!HasPopView()) return;
    _isPopNext = false;
    _savedViews.clear();
    for (const ViewInfo& info : Stack().Views()) _savedViews.push_back(info.View);
}

void Popups::ResumePopStack() {
    const bool isShowing = _currentView.View && _currentView.View->node->IsActive();
    // A second call does nothing, and a popup that is showing by now isn't disturbed.
    if (!std::exchange(_isPopNext, true) && !isShowing) ShowPopView(false);
}

// --- Queries and input

Ref<BaseView> Popups::GetTopView() const {
    // A closing popup is off the stack but stays current until it is recycled, so this can return
    // one that is still hiding.
    return _currentView.View ? _currentView.View : StackTop().View;
}

void Popups::ChangeTopViewStyle(PopupStyle style) {
    // Goes by the stack, not by GetTopView, so a popup that is already closing keeps its style.
    if (const ViewInfo top = StackTop()) top.View->Style = style;
}

void Popups::SetTouchEnable(bool enable, float seconds) {
    LogHelp::LogDebug(LogLabel::System, "SetTouchEnable:{}", enable);
    const Ref<EventSystemHelper> events = EventSystemHelper::Instance;
    if (!events) return;
    // `seconds` matters only when touches are switched off.
    if (enable) {
        events->ResumeEventSystem();
    } else {
        events->StopEventSystem(int64_t(seconds) * 1000);
    }
}

void Popups::TryStopTouchEnable(int64_t milliseconds) {
    LogHelp::LogDebug(LogLabel::System, "TryStopTouchEnable!! TimeOut:{}", milliseconds);
    if (const Ref<EventSystemHelper> events = EventSystemHelper::Instance) events->TryStopEventSystem(milliseconds);
}
