#include "ui/popups/base_view.h"

#include <algorithm>

#include "assets/dynamic_atlas.h"
#include "assets/sound_base.h"
#include "core/log_help.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween_property.h"
#include "engine/graphics/image.h"
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "ui/popups/blank_click.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<BaseView> BaseViewClass("BaseView");

constexpr float MaskAlpha = 210 / 255.f;
constexpr double SlideTime = 0.5;

float SlideWidth() {
    return std::max(2 * World::ScreenSize().width, 1080.f);
}

}  // namespace

float BaseView::Darkness() const {
    const Ref<Image> image = PopMask ? PopMask->Get<Image>() : nullptr;
    return image && image->IsEnabled() ? image->fields.color.alpha : 0;
}

void BaseView::SetMaskAlpha(float alpha) {
    const Ref<Image> image = PopMask ? PopMask->Get<Image>() : nullptr;
    if (image && !UIMgr::Instance->_keeper) image->fields.color.alpha = std::max(alpha, UIMgr::Instance->_darkness);
}

Tween BaseView::FadeMask(float alpha, double seconds) {
    const Ref<Image> image = PopMask ? PopMask->Get<Image>() : nullptr;
    if (!image) return Wait(this, seconds);
    const auto step = [this, image, from = -1.f, to = std::max(alpha, UIMgr::Instance->_darkness)](float part) mutable {
        const float alpha = image->fields.color.alpha;
        if (from < 0) from = alpha;
        const float next = from + (to - from) * part;
        if (to < from || next > alpha) SetMaskAlpha(next);  // it may have got another mask's darkness meanwhile
    };
    return TweenValue(image, 0, 1, seconds, {this, step});
}

bool BaseView::IsOnStack() const {
    const auto isThis = [this](const ViewInfo& info) { return info.View.Get() == this; };
    return std::ranges::any_of(ViewStack::Instance().Views(), isThis);
}

bool BaseView::IsInShow() const {
    return _motion || IsHiding() || HasRoutines() ||
           std::ranges::any_of(node->GetAllBelow<ClipPlayer>(),
                               [](const Ref<ClipPlayer>& player) { return player->HasEventsToCome(); });
}

void BaseView::ChangeViewState(ViewState state) {
    _viewState = state;
    if (!IsFreeze()) _isResuming = false;
    SwichViewState();
}

void BaseView::SwichViewState() {
    if (IsFreeze()) {
        FreezeOperation();
    } else {
        RecoverOperation();
    }
}

void BaseView::BindingCloseEvent() {
    const Ref<Node> close = node->Find("Close");
    if (const Ref<Button> button = close ? close->Get<Button>() : nullptr) {
        button->onClick.Add({this, &BaseView::OnCloseClicked});
    }
}

void BaseView::OnStart() {
    BindingCloseEvent();
    if (!_isInit) StartInit();
}

void BaseView::OnFrame() {
    const Touch* touch = GameInput().First();
    if (!touch || touch->phase != TouchPhase::Began) return;
    if (IsBlocked(Input::Buttons) || IsFreeze() || !IsAllowBlankClick() || !_isNeedRaycast ||
        !EventSystem::TakesTouches())
        return;
    if (!_isAnyClick && TopmostAt(touch->position) != PopMask) return;
    for (const Ref<BlankClick>& tip : node->GetAllBelow<BlankClick>()) {
        if (tip->node->IsActive()) return;  // the tap closes only the tip
    }
    CloseViewOnIntercept();
}

void BaseView::ReinvokeInOnEnable() {
    if (!_isInit) StartInit();
}

void BaseView::OnCloseClicked() {
    if (IsFreeze()) return;
    ChangeViewState(ViewState::Freeze);
    UIMgr::Instance->CloseView(*this);
}

void BaseView::CloseViewOnIntercept() {
    if (OnBlackClicked && OnBlackClicked()) return;
    SoundBase::Play("common_bubble");
    UIMgr::Instance->CloseTopView(true);
}

void BaseView::InvokeCloseEvent() {
    const Ref<Node> close = node->Find("Close");
    if (const Ref<Button> button = close ? close->Get<Button>() : nullptr) button->Click();
}

void BaseView::InitButton(const std::string& name, std::function<void()> action) {
    const Ref<Node> child = node->Find(name);
    const Ref<Button> button = child ? child->Get<Button>() : nullptr;
    if (_buttonEvents.count(name)) {
        LogError("InitButton Error {}", name);
    } else if (!child) {
        LogError("InitButton not transform {}", name);
    } else if (!button) {
        LogError("InitButton not button {}", name);
    } else {
        _buttonEvents[name] = std::move(action);
        button->onClick.Add({this, [this, name] { OnButtonClicked(name); }});
    }
}

void BaseView::OnButtonClicked(const std::string& name) {
    if (IsButtonEnable()) _buttonEvents[name]();
}

void BaseView::RegisterMainTaskCallBackEvent(Action callBack) {
    LogHelp::LogDebug(LogLabel::System, "RegisterMainTaskCallBackEvent!!!");
    _mainTaskCallBack = std::move(callBack);
}

void BaseView::InvokeMainTaskCallBack() {
    const Action callBack = TakeMainTask();
    if (!callBack) return;
    LogHelp::LogDebug(LogLabel::System, "InvokeMainTaskCallBack!!!");
    callBack();
}

void BaseView::HandMainTaskTo(Ref<BaseView> next) {
    if (next) next->_mainTaskCallBack = TakeMainTask();
}

Ref<BaseView> BaseView::SlideTo(const std::string& name) {
    const PopupStyle style = std::exchange(Style, PopupStyle::MoveOutLeft);
    const Ref<BaseView> next = UIMgr::Instance->Open(name, PopType::CloseAll, PopupStyle::MoveInRight);
    if (!next) Style = style;
    return next;
}

void BaseView::Show() {
    EndHide();
    if (PopMask) PopMask->SetOn(true);
    node->SetOn(true);
    ReinvokeInOnEnable();
}

void BaseView::Hide() {
    HideAllBar();
    UIMgr::Instance->PassDarknessOn(*this);
    if (PopMask) PopMask->SetOn(false);
    node->SetOn(false);
    if (node->Scale().x == 0) return;  // it bounces in again
    node->SetScale(1);                 // it may have been covered while it opened
    node->SetAlpha(1);
}

// --- Showing

void BaseView::BeginDelayAppleImage() {
    LogHelp::LogDebug(LogLabel::System, "BeginDelayAppleImage!!!");
    DynamicAtlasMgr::Instance().StartDelayApple();
    node->SetAlpha(0);
}

void BaseView::StartDelayApplyImage() {
    UIMgr::Instance->Run(ApplyImagesAtFrameEnd());  // not on the popup, which may be hidden before that
}

Routine BaseView::ApplyImagesAtFrameEnd() {
    const Ref<BaseView> self = this;
    co_await FrameEnd();
    DynamicAtlasMgr::Instance().AppleChangeAtlas();
    if (self && Style != PopupStyle::Bounce) node->SetAlpha(1);
}

void BaseView::Resume() {
    EndHide();
    const bool mustUnfreeze = !node->IsActive() || !IsFreeze();
    Show();
    ShowPopupStyle(true);
    _isResuming = mustUnfreeze && IsFreeze();
    if (_isResuming) UIMgr::Instance->Run(UnfreezeAfterResume(this));
}

// A resumed popup may never unfreeze itself: that code may run only on opening, or may have been stopped by the hide.
Routine BaseView::UnfreezeAfterResume(Ref<BaseView> view) {
    co_await Until([&] { return !view || !view->_isResuming || !view->IsInShow(); });
    if (!view || !view->_isResuming) co_return;
    if (view->node->Scale().x == 0) {  // its own show style didn't undo the bounce that hid it
        view->node->SetScale(1);
        view->node->SetAlpha(1);
        view->SetMaskAlpha(MaskAlpha);
    }
    view->BaseView::OnShowCompleted();
}

void BaseView::AfterShowPopup() {
    if (Style == PopupStyle::None || Style == PopupStyle::Bounce || Style == PopupStyle::BgFade) {
        node->SetPosition({0, 0});
    }
}

void BaseView::ShowPopupStyle(bool) {
    _motion.Kill();
    ChangeViewState(ViewState::Freeze);
    AfterShowPopup();
    const auto end = [this] { OnShowCompleted(); };
    const auto endSlide = [this] {
        Style = PopupStyle::Bounce;
        OnShowCompleted();
    };
    switch (Style) {
        case PopupStyle::Bounce:
            SoundBase::Play("alert_show");
            SetMaskAlpha(0);
            node->SetScale(0);
            node->SetAlpha(0);
            _motion = Sequence(this)
                          .Insert(0, FadeMask(0.5f, 0.14))
                          .Insert(0, Scale(node, 1, 0.3).Ease(Ease::OutBack))
                          .Insert(0, ::Fade(node, 1, 0.3))
                          .Insert(0.14, FadeMask(0.82f, 0.16))
                          .Then(this, end);
            break;
        case PopupStyle::BgFade:
            SetMaskAlpha(0);
            _motion = Sequence(this).Append(FadeMask(0.5f, 0.14)).Append(FadeMask(0.82f, 0.16)).Then(this, end);
            break;
        case PopupStyle::MoveInLeft:
            SetMaskAlpha(MaskAlpha);
            _motion = MoveX(node, 0, SlideTime).Ease(Ease::InOutBack).Then(this, endSlide);
            break;
        case PopupStyle::MoveInRight:
            SetMaskAlpha(0);
            node->SetScale(1);
            node->SetX(SlideWidth());
            _motion = MoveX(node, 0, SlideTime).Ease(Ease::InOutBack).Then(this, [this, endSlide] {
                endSlide();
                SetMaskAlpha(MaskAlpha);
            });
            break;
        default:
            SetMaskAlpha(MaskAlpha);
            OnShowCompleted();
    }
}

void BaseView::OnShowCompleted() {
    _isNeedRaycast = true;
    ChangeViewState(ViewState::Normal);
}

// --- Hiding

void BaseView::BeginHide(std::function<void()> callBack) {
    EndHide();
    DropMotion();
    _viewState = ViewState::Freeze;
    _hide = std::make_shared<HideState>(HideState{std::move(callBack), IsOnStack(), {}});
    UIMgr::Instance->OnHiding(*this);
    if (!node->IsActive()) return FinishHide();  // it is hidden already
    HidePopupStyle([self = Ref<BaseView>(this), hide = std::weak_ptr(_hide)] {
        if (self && self->IsHiding() && self->_hide == hide.lock()) self->FinishHide();
    });
}

void BaseView::OnBeforeHideView() {
    if (IsNeedStopEventSystem()) _hide->block = Block(Input::Touches);
}

void BaseView::HidePopupStyle(std::function<void()> end) {
    ChangeViewState(ViewState::Freeze);
    OnBeforeHideView();
    switch (Style) {
        case PopupStyle::Bounce:
            _motion = Sequence(this)
                          .Insert(0, Scale(node, 0, 0.3).Ease(Ease::InBack))
                          .Insert(0, ::Fade(node, 0.82f, 0.2))
                          .InsertCall(0.2, this, [this] { HideInFade(); })
                          .Insert(0.2, ::Fade(node, 0, 0.1))
                          .Insert(0, FadeMask(0.5f, 0.14))
                          .Insert(0.14, FadeMask(0, 0.16))
                          .Then(this, end);
            break;
        case PopupStyle::BgFade:
            _motion = FadeMask(0, 0.14).Then(this, end);
            break;
        case PopupStyle::Custom:
            HideStyle(end);
            break;
        case PopupStyle::MoveOutLeft:
        case PopupStyle::MoveOutRight: {
            const bool left = Style == PopupStyle::MoveOutLeft;
            if (!left) SetMaskAlpha(0);
            _motion = MoveX(node, left ? -SlideWidth() : SlideWidth(), SlideTime)
                          .Ease(Ease::InOutBack)
                          .Then(this, [this, left, end] {
                              if (!left) SetMaskAlpha(MaskAlpha);
                              AllowRaycast();
                              end();
                          });
            break;
        }
        default:
            end();
    }
}

void BaseView::HideStyle(std::function<void()> callBack) {
    _motion = FadeMask(0, 0.14).Then(this, std::move(callBack));
}

void BaseView::HideInFade() {
    LogHelp::LogDebug(LogLabel::System, "HideInFade!!!");
    if (!_hide->isCovered) MainTaskCallBack();
}

void BaseView::EndHide() {
    if (!IsHiding()) return;
    _motion.Kill();
    FinishHide();
}

void BaseView::FinishHide() {
    _motion = {};
    const std::shared_ptr<HideState> hide = _hide;
    hide->isEnding = true;
    hide->callBack();  // may destroy the popup; its memory stays until the end of the frame
    if (_hide == hide) _hide = nullptr;
    hide->block.Release();
    if (!hide->isCovered) std::exchange(OnDidDismiss, {})();
    HideEndCallBack();
}

void BaseView::HideEndCallBack() {
    LogHelp::LogDebug(LogLabel::System, "HideEndCallBack!!!!");
}

void BaseView::DropMotion() {
    _motion.Kill();
    if (IsHiding()) _hide = nullptr;
    _isResuming = false;
}
