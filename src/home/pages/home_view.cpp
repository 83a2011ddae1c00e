#include "home/pages/home_view.h"

#include "assets/dynamic_image.h"
#include "core/event_bus.h"
#include "core/game_theme.h"
#include "core/log_help.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "foundation/cache.h"
#include "foundation/neighbours.h"
#include "foundation/prop_id.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/level_conf.h"
#include "foundation/tables/level_conf_mgr.h"
#include "home/pages/bottom_switch.h"
#include "home/pages/home_icon.h"
#include "home/pages/main_view.h"
#include "home/room/area_module.h"
#include "home/room/area_task_ctrl.h"
#include "home/room/room_view.h"
#include "home/wardrobe/role_cloths_view.h"
#include "level_ui/levels_ready_view.h"
#include "rewards/got_rewards_effect.h"
#include "scenes/loading_mgr.h"
#include "services/ads/ads_mgr.h"
#include "services/ads/ads_module.h"
#include "tutorial/guide_main_view.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/button_effects.h"

namespace {

const Registered<HomeView> HomeViewClass("HomeView");

constexpr float IconGap = 30;
constexpr float IconsTop = -210, IconsBelowCollect = -363;
constexpr float IconsBottom = 440;  // above the bottom of the page, clear of the tasks button

std::string GetLevelBtnName(HardType hard) {
    return hard == HardType::Hard        ? "main_btn_003_01"
           : hard == HardType::SuperHard ? "main_btn_003_02"
                                         : "main_btn_003";
}

}  // namespace

void HomeView::OnStart() {
    _levelBtn->Get<Button>()->onClick.Add({this, &HomeView::OnLevelClick});
    _tasksBtn->Get<Button>()->onClick.Add({this, &HomeView::OnTasksClick});
    _starBtn->onClick.Add({this, [this] { OpenByTap({"EarnStars2", PopType::Normal}); }});
    const Action openShop = [] { UIMgr::Instance->PopShopView(); };
    _goldBtn->onClick.Add({this, [this, openShop] { UIMoveOut(openShop); }});
    EnumEventIntParam::Register(EventDefine::AreaUnlock, {this, [this](int) { UpdateTaskRedPoint(); }});
    EnumEventIntParam::Register(EventDefine::AdsCacheVideoOK, {this, &HomeView::OnAdsCacheVideoOK});
    EnumEvent::Register(EventDefine::AdsCacheChange, {this, &HomeView::UpdateFreeGoldTip});
    EnumEvent::Register(EventDefine::AdsWatchNumChange, {this, &HomeView::UpdateFreeGoldTip});
    EnumEventIntParam::Register(EventDefine::PropAdd, {this, &HomeView::OnPropAddEvent});
    EnumEventIntParam::Register(EventDefine::PropUse, {this, &HomeView::OnPropUseEvent});
    EnumEvent::Register(EventDefine::ANewDay, {this, [] { JudgeIcon("MagicHatButton"); }});
    if (UIMgr::Instance) UIMgr::Instance->OnAllViewClosed = {this, [this] { UIMoveIn(); }};
    UpdateTaskRedPoint();
    UpdateLevels();
    UpdateFreeGoldTip();
    for (const Ref<Node>& column : {_topLeftNode.Get(), _topRightNode.Get()}) ShowIcons(column);
    InitSpacingByOffset();
    JudgeGuide();
}

void HomeView::OnDestroy() {
    GuideMainData::IsHaveGuide = false;
    EscapeMgr::Instance().RemoveListener(this);
}

Ref<RoomView> HomeView::GetRoom() const {
    return fields.room->Get<RoomView>();
}

// --- Popups

bool HomeView::IsMoving() const {
    return _isMovingIn || _isMovingOut || (BottomSwitch::Instance && BottomSwitch::Instance->IsInMove());
}

bool HomeView::IsBusy() const {
    const bool hasPopup = UIMgr::Instance && (UIMgr::Instance->HasPopView() || UIMgr::Instance->IsStarting());
    return IsMoving() || IsBlocked(Input::Buttons) || hasPopup || !MainTaskController::IsCompletedAllTasks();
}

bool HomeView::IsIdle() const {
    return !IsBusy() && !_isUIOut && !_isHeld && !GuideMainData::IsHaveGuide && !AreRewardsFlying();
}

void HomeView::Open(HomePopup popup, Action whenClosed) {
    const auto open = [this, popup, whenClosed] {
        if (const auto view = UIMgr::Instance->Open(popup.view, popup.type, popup.style)) {
            if (whenClosed) view->RegisterMainTaskCallBackEvent(whenClosed);
        } else {
            whenClosed();
            UIMoveIn();
        }
    };
    RunOnceOut({this, open}, popup.slides);
}

void HomeView::RunOnceOut(const Action& action, bool slides) {
    if (!slides || (_isUIOut && !_isMovingIn)) return action();
    UIMoveOut(action);
}

void HomeView::OpenByTap(HomePopup popup) {
    if (!IsMoving() && !_isUIOut) Open(popup);
}

// --- Targets of flying rewards

FlyTarget HomeView::AtRest(Ref<Node> button) const {
    Point position = button->WorldPosition();
    if (button->IsBelow(*node)) position.x -= node->WorldPosition().x;
    for (const SlidingPanel& panel : _panels) {
        if (_isUIOut && button->IsBelow(*panel.node)) position += (panel.Rest() - panel.node->Position()) / 100;
    }
    return {button, position};
}

FlyTarget HomeView::FindFlyMainTarget(PropID item) const {
    switch (item) {
        case PropID::Gold:
            return AtRest(_goldIcon);
        case PropID::Life:
        case PropID::InfiniteLife:
            return AtRest(_energyIcon);
        case PropID::AttireCoin:
        case PropID::RoleClothes:
            if (MainView::Instance->IsInClothesView() && RoleClothsView::Instance) {
                return RoleClothsView::Instance->node->Find("TopLeftNode/AtlasButton");
            }
            return AtRest(BottomSwitch::Instance->fields.buttons[HomePage::Attire]);
        case PropID::GoldPass:
            if (_goldPassBtn->IsOn()) return AtRest(_goldPassBtn);
            return AtRest(_levelBtn);
        default:
            return AtRest(_levelBtn);
    }
}

// --- Bars and icons

void HomeView::InitSpacingByOffset() {
    const Size screen = World::ScreenSize();
    for (const Ref<Node>& column : {_topLeftNode.Get(), _topRightNode.Get()}) {
        column->Get<Grid>()->fields.gap = {IconGap, IconGap * screen.height / screen.width * 9 / 16};
        column->MarkLayout();
    }
    FitLeftIcons();
}

void HomeView::HideCollectProgress(bool isHide) {
    _collectProgress->SetOn(!isHide);
    const float cutOut = _topNode->GetPlacement().inset.top;
    for (Node* column : {&*_topLeftNode, &*_topRightNode}) {
        column->SetAt({column->At().x, (isHide ? IconsTop : IconsBelowCollect) - cutOut});
    }
    FitLeftIcons();
}

void HomeView::FitLeftIcons() {
    const float space = World::ScreenSize().height + _topLeftNode->At().y - IconsBottom;
    _topLeftNode->SetScale(space / std::max(space, _topLeftNode->GetSize().height));
}

void HomeView::UpdateEneryBar() {
    ResumeEnergyStatusChange();
    _energyBar->node->Get<ButtonHelper>()->PlayScale();
}

void HomeView::CloseEnergyStatusChange() {
    _energyBar->CloseChange();
}

void HomeView::ResumeEnergyStatusChange() {
    _energyBar->Init();
}

void HomeView::OnAdsCacheVideoOK(int isFirst) {
    UpdateFreeGoldTip();
    if (isFirst != 1) {
        EnumEvent::Dispatch(EventDefine::UpdateGachaBtnState);  // the wheel's icon listens too
        return;
    }
    JudgeIcon("TurntableButton");
    JudgeIcon("GachaButton");
}

// The badge on the coin bar shows that a rewarded video for coins is available.
void HomeView::UpdateFreeGoldTip() {
    const bool isFree = AdsMgr::Instance().IsVideoReady() && Ads().HasLeft(FreeVideo::Gold);
    _freeGoldTip->SetOn(isFree);
}

// --- The level button

void HomeView::UpdateLevels() {
    _levelText->fields.size = User().Level < 1000 ? 80 : 70;
    _levelText->SetText(std::to_string(User().Level));
    UpdateLevelBtmImage();
}

void HomeView::UpdateLevelBtmImage() {
    const HardType hard =
        LevelConfMgr::IsLevelMax(User().Level) ? HardType::Normal : ConfigMgr::Instance().GetLevelHard();
    DynamicStringImage::Show(*_levelBtn, DynamicAtlasType::Common, "Common/" + GetLevelBtnName(hard));
    for (const Ref<Node>& child : _levelBtn->Children()) {
        const Ref<Text> text = child->Get<Text>();
        if (text) text->fields.tone = hard == HardType::Normal ? Tone::Green : Tone::Ink;
    }
}

void HomeView::OnLevelClick() {
    if (IsMoving() || _isUIOut) return;
    RemoveGuideView();
    if (User().IsShowWinSteak || !User().IsOpenWinStreak()) {
        return Open({.view = NextLevelPopup(), .type = PopType::Normal, .slides = !IsPastLastLevel()});
    }
    User().SetShowWinSteak();  // shown once; that popup then opens the pre-level popup
    Open({"WInStreakView", PopType::Normal});
}

void HomeView::SlideToLevel(BaseView& popup) {
    RunOnceOut({&popup, [&popup] { popup.SlideTo(NextLevelPopup()); }}, !IsPastLastLevel());
}

void HomeView::OpenLevelReady(double delay) {
    Wait(this, delay).Then(this, [this] {
        if (!IsBusy() && !_isHeld) OnLevelClick();
    });
}

void HomeView::NextMoveInShowLevelReady() {
    OnMoveInCompleted.AddOnce({this, &HomeView::OnMoveInLevelClick});
}

void HomeView::RemoveShowLevelReadyInMoveIn() {
    LogHelp::LogDebug(LogLabel::System, "RemoveShowLevelReadyInMoveIn!!!");
    if (!OnMoveInCompleted.Remove({this, &HomeView::OnMoveInLevelClick})) {
        LogHelp::LogDebug(LogLabel::System, "OnMoveInCompleted == null");
    }
}

// --- The tasks button

void HomeView::UpdateTaskRedPoint() {
    const bool hasUnlock = AreaTaskCtrl::HasUnlock();
    _unlockEffect->SetOn(hasUnlock);
    if (!hasUnlock && _unlockAnimator->IsEnabled()) _unlockAnimator->Sample("Unlock");
    _unlockAnimator->SetEnabled(hasUnlock);
    if (hasUnlock) return _taskRedPoint->ShowTip();
    if (const int count = AreaTaskCtrl::GetCanBuildNum()) return _taskRedPoint->SetNum(count);
    _taskRedPoint->Hide();
}

void HomeView::OnPropAddEvent(int id) {
    if (!Neighbours::isInGarden()) OnPropUseEvent(id);
}

void HomeView::OnPropUseEvent(int id) {
    if (PropID(id) == PropID::Star) UpdateTaskRedPoint();
}

void HomeView::OnTasksClick() {
    RemoveGuideView();
    auto& area = AreaProgress();
    if (!area.IsFinishAndReceived()) return OpenByTap({"BuildView", PopType::Normal, PopupStyle::Custom});
    OpenByTap({.view = area.IsLastArea() ? "LevelMax" : "UnlockView", .type = PopType::Normal, .slides = false});
}

// --- The guide

void HomeView::JudgeGuide() {
    if (GuideMainData::HasGuide(GuideID::Play)) Run(DelayShowGuideView(GuideID::Play, _levelBtn));
    if (GuideMainData::HasGuide(GuideID::Buid) && User().Level != 1) Run(DelayShowGuideView(GuideID::Buid, _tasksBtn));
}

// Waits for the last level's rewards and for automatic popups: the highlighted button would be drawn over them.
Routine HomeView::DelayShowGuideView(GuideID step, Ref<Node> button) {
    const auto isSeen = [this] {
        return IsIdle() && MainView::Instance->IsInHomeView() && !LoadingMgr::IsSceneCovered();
    };
    co_await Until(isSeen);
    if (!GuideMainData::HasGuide(step) || !button->IsActive()) co_return;
    _guideView = GuideMainView::Add(*this, false);
    if (!_guideView) co_return;
    _guideView->SetGuideBtn(button);
    _guideView->SetGuideExplain(step);
}

void HomeView::RemoveGuideView() {
    if (_guideView) _guideView->EndGuide();
}

void HomeView::RemoveRoleClothesGuide() {
    LogHelp::LogDebug(LogLabel::System, "RemoveRoleClothesGuide!!!");
    RemoveGuideView();
}

// --- Sliding the UI out and in

void HomeView::SaveRestPositions() {
    _panels = {{_topNode, {0, 500}}, {_bottomNode, {0, -550}}, {_topRightNode, {550, 0}}, {_topLeftNode, {-550, 0}}};
    if (BottomSwitch::Instance) _panels.push_back({BottomSwitch::Instance->node, {0, -500}});
    for (SlidingPanel& panel : _panels) panel.start = panel.node->Position();
}

// Only the sliding axis is restored: the icon columns may move up or down while they are off screen.
Point HomeView::SlidingPanel::Rest() const {
    return offset.x != 0 ? Point{start.x, node->Position().y} : Point{node->Position().x, start.y};
}

Tween HomeView::SlidingPanel::SlideTo(Point position, double seconds) const {
    return offset.x != 0 ? MoveX(node, position.x, seconds) : MoveY(node, position.y, seconds);
}

void HomeView::UIMoveOut(Action callback, double atPosition) {
    if (_isUIOut && !_isMovingIn) return;
    _isMovingOut = _isUIOut = true;
    _buttons = Block(Input::Buttons);
    if (MainView::Instance) MainView::Instance->StopDrag();
    if (!std::exchange(_isMovingIn, false)) SaveRestPositions();
    _movingSequence.Kill();
    _movingSequence = Sequence(this);
    _movingSequence.InsertCall(atPosition, this, [this, callback] {
        _buttons.Release();
        callback();
    });
    for (const SlidingPanel& panel : _panels) {
        _movingSequence.Insert(0, panel.SlideTo(panel.start + panel.offset, fields.moveTime).Ease(Ease::InOutBack));
    }
    _movingSequence.Then(this, [this] {
        LogHelp::LogDebug(LogLabel::System, "MovingOut finish!!!!");
        for (const SlidingPanel& panel : _panels) panel.node->SetOn(false);
        _isMovingOut = false;
    });
}

void HomeView::UIMoveIn(Action callback) {
    if (isPlayBuildCompleted) return LogHelp::LogDebug(LogLabel::System, "UIMoveIN _isPlayBuildCompleted");
    if (!_isUIOut || _isMovingIn || Cache.IsGameScene()) return;
    _isMovingOut = false;
    _buttons.Release();  // the slide-out may still hold them
    _isMovingIn = true;
    if (MainView::Instance) MainView::Instance->AllowDrag();
    _movingSequence.Kill();
    _movingSequence = Sequence(this);
    for (const SlidingPanel& panel : _panels) {
        panel.node->SetOn(true);
        _movingSequence.Insert(0, panel.SlideTo(panel.start, fields.moveTime).Ease(Ease::OutBack));
    }
    _movingSequence.Then(this, [this, callback] {
        _isUIOut = _isMovingIn = false;  // before the callbacks, which may slide the UI out again
        callback();
        OnMoveInCompleted();
        std::exchange(OnMoveInCallBack, {})();
    });
}

void HomeView::StopTouch() {
    if (std::exchange(_isHeld, true)) return;
    EscapeMgr::Instance().AddListener(this);
    UIMgr::Instance->SetTouchMoveEnable(false);
}

void HomeView::ResumeTouch() {
    _isHeld = false;
    EscapeMgr::Instance().RemoveListener(this);
    UIMgr::Instance->SetTouchMoveEnable(true);
}
