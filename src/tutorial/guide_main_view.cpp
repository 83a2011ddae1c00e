/*
 * Shows the home tutorial's overlay: it brings a widget to the front, points at it with a finger
 * or an arrow, and can add a speech bubble over a darkened screen. Add ties the overlay to the
 * component it explains, and OnFrame destroys it once that component is left or the awaited touch
 * comes. GuideOver puts back the target in _guideBtn, while OnDisable restores the widgets in
 * _guideBtnList and the parts that were switched off.
 */
#include "tutorial/guide_main_view.h"

#include <cmath>

#include "engine/clips/tween.h"
#include "engine/platform/input.h"
#include "engine/scene/draw_order.h"
#include "engine/scene/registered.h"
#include "rewards/effect_mgr.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<GuideMainView> GuideMainViewClass("GuideMainView");

constexpr float HomeDarkness = 0.7f;
constexpr double FadeTime = 0.2, FingerDelay = 0.4, ArrowDelay = 0.1;

}  // namespace

Ref<GuideMainView> GuideMainView::Add(const Component& explained, bool overPopups) {
    const Ref<UIMgr> ui = UIMgr::Instance;
    const Ref<Node> view = ui->AddGuideView(overPopups ? ui->GetPopUICanvasRoot() : nullptr);
    if (!view) return nullptr;
    const Ref<GuideMainView> overlay = view->Get<GuideMainView>();
    overlay->_explained = explained.node;
    return overlay;
}

// --- Highlighting a widget

void GuideMainView::Lift(Ref<Node> target) {
    GuideMainData::IsHaveGuide = true;
    BringToFront(target);
}

void GuideMainView::PointAt(Ref<Node> target, float side) {
    // Puts back the previous target and stops its finger or arrow, but leaves IsHaveGuide set.
    GuideOver(false);
    Lift(_guideBtn = target);
    _pointing = Run(ShowFinger(side));
}

Routine GuideMainView::ShowFinger(float side) {
    co_await Seconds(FingerDelay);
    _guideFinger->node->SetScale({side, 1});
    BringToFront(_guideFinger->node);
    // Follows the target frame by frame and stops once _guideBtn is empty.
    while (_guideBtn) {  // its popup may still be sliding in
        _guideFinger->SetFingerPostion(_guideBtn->WorldPosition(), GuideFingerCtrl::Taps);
        co_await NextFrame();
    }
}

void GuideMainView::SetGuideBtnWithArrow(Ref<Node> target, Point pos, Point movePos, float rotate) {
    GuideOver(false);
    Lift(_guideBtn = target);
    _arrow->SetWorldPosition(pos);
    _arrow->SetRotation(rotate);
    _pointing = Run(ShowArrow(movePos));
}

Routine GuideMainView::ShowArrow(Point movePos) {
    co_await Seconds(ArrowDelay);
    _arrow->SetOn(true);
    BringToFront(_arrow);
    // Repeats until GuideOver kills the arrow's tweens.
    Punch(_arrow, -movePos, 1).Loop();
}

void GuideMainView::SetGuideBtnWithOutFinger(Ref<Node> target) {
    Lift(target);
    // These targets add up and stay lifted through GuideOver.
    _guideBtnList.push_back(target);
}

// --- The speech bubble

void GuideMainView::Explain(const std::string& key) {
    _explain->SetKey(key);
    _explainBg->SetOn(true);
    EffectMgr::PopViewEffect(_explainBg);
    Fade(_blackImg, HomeDarkness, FadeTime);
}

void GuideMainView::SetGuideExplain(GuideID step) {
    Explain(step == GuideID::Play ? "^guide_base_100001" : "^guide_base_100004");
}

void GuideMainView::SetGuideExplainTxt(const std::string& key) {
    SetExplainTxtPos({-7, 196});
    Explain(key);
}

void GuideMainView::HideGuideExplainTxt() {
    _pointing.End();
    _explainBg->SetOn(false);
    _guideFinger->node->SetOn(false);
    // A fade still in progress would overwrite the alpha set below.
    KillTweens(_blackImg.Get());
    _blackImg->SetAlpha(0);
}

// --- Ending

void GuideMainView::SwitchOff(Ref<Component> part) {
    part->SetEnabled(false);
    _switchedOff.push_back(part);
}

// The popup has closed or is covered, or the pager turns to another page.
bool GuideMainView::IsLeft() const {
    if (!_explained || !_explained->IsActive()) return true;
    const Ref<BaseView> popup = _explained->Get<BaseView>();
    // A popup knows whether it is closing. A page counts as left when it is more than one unit off
    // centre: x = 0.5 still stays, x = 40 doesn't.
    return popup ? popup->IsHiding() : std::abs(_explained->WorldPosition().x) > 1;
}

void GuideMainView::SetTouchEndGuide(Action callback) {
    _callBack = std::move(callback);
    _isTouchEndGuide = true;
}

void GuideMainView::OnFrame() {
    if (IsLeft()) return EndGuide();
    if (!_isTouchEndGuide || !GameInput().First()) return;
    // Cleared first so that the callback runs once; the target is put back after it.
    _isTouchEndGuide = false;
    _callBack();
    EndGuide();
}

void GuideMainView::GuideOver(bool enable) {
    if (enable) GuideMainData::IsHaveGuide = false;
    if (_guideBtn) PutBack(std::exchange(_guideBtn, {}));
    _pointing.End();
    KillTweens(_arrow.Get());
    _arrow->SetOn(false);
}

void GuideMainView::EndGuide(bool enable) {
    GuideOver(enable);
    node->Destroy();
}

void GuideMainView::OnDisable() {
    for (const Ref<Node>& target : _guideBtnList) PutBack(target);
    for (const Ref<Component>& part : _switchedOff) {
        // The part may have been destroyed in the meantime.
        if (part) part->SetEnabled(true);
    }
}
