#include "home/room/build_task_view.h"

#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/platform_facts.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "foundation/saves/user_module.h"
#include "home/pages/home_view.h"
#include "home/room/area_module.h"
#include "home/room/build_show.h"
#include "home/room/earn_stars_view.h"
#include "inventory/prop_module.h"
#include "rewards/rewards_tip.h"
#include "tutorial/guide_define.h"
#include "tutorial/guide_main_view.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/top_bar.h"

namespace {

const Registered<BuildTaskView> BuildTaskViewClass("BuildTaskView");

constexpr int MaxMarkers = 3;                  // the tables never open more at once
constexpr float Bottom = -830, Below = -1300;  // of the progress panel, on a screen of 9:16
constexpr double SlideTime = 0.3, FadeTime = 0.3, FlyTime = 0.8;
constexpr float StarX = -150, CloseX = 100;  // from the star bar's position at rest
constexpr float ExplainY = 430;

float TallFactor() {
    const Size screen = World::ScreenSize();
    return std::max(1.f, screen.height / screen.width * 9 / 16);
}

bool HasStars(int count) {
    return Inventory().IsEnough(PropID::Star, count);
}

}  // namespace

void BuildTaskView::StartInit() {
    BaseView::StartInit();
    for (int i = 0; i < MaxMarkers; i++) {
        const Ref<BuildItem> slot = node->Find("AreaBuildItem" + std::to_string(i))->Get<BuildItem>();
        slot->node->Get<Button>()->onClick.Add({this, [this, slot] { OnDoitClick(slot); }});
        _slots.push_back(slot);
        LogHelp::LogDebug(LogLabel::System, "poolAdd!!!!");
    }
    _giftBtn->onClick.Add({this, &BuildTaskView::OnGiftBtnClick});
    EnumEvent::Register(EventDefine::BuildShowFlyStar, {this, [this] { _isStarLeaving = true; }});
}

Ref<Node> BuildTaskView::StarBar() const {
    return PopMask->Find("Top/TopNode/TopStar");
}

// --- Showing and closing

void BuildTaskView::ReinvokeInOnEnable() {
    LogHelp::LogDebug(LogLabel::System, "ReinvokeInOnEnable!!!!");
    BaseView::ReinvokeInOnEnable();
    if (!_isShowMove) return;
    _isBusy = false;
    _flyStar->SetOn(false);
    InitTaskList();
    ApplyFinishedTask();  // finishes what the last visit left pending
    ShowStarBar();
    StarBar()->Get<Button>()->onClick.AddOnce({this, &BuildTaskView::ShowStarsHelp});  // popups share the bar
    _pulsing = Run(Pulse());
    JudgeGuide();
}

void BuildTaskView::OnDisable() {
    CloseGuideView();
}

void BuildTaskView::ShowPopupStyle(bool) {
    if (std::exchange(_isShowMove, false)) PlayShowView();
    AllowRaycast();
    ChangeViewState(ViewState::Normal);
}

void BuildTaskView::PlayShowView() {
    const float tall = TallFactor(), away = World::ScreenSize().width / 2;
    _giftPro->SetPosition({0, Below * tall});
    MoveY(_giftPro, (Bottom + float(Platform().safeBottom / 2)) * tall, SlideTime).Ease(Ease::InOutBack);
    TopBars::ResetAll(PopMask);
    const Ref<Node> stars = StarBar();
    for (const Ref<Node>& part : {_giftPro.Get(), stars, _close.Get()}) part->SetAlpha(1);
    const float rest = stars->Position().x;
    stars->SetX(rest + away);
    _close->SetWorldPosition(stars->WorldPosition());
    MoveX(stars, rest + StarX, SlideTime).Ease(Ease::InOutBack);
    MoveX(_close, rest + CloseX, SlideTime).Ease(Ease::InOutBack);
}

void BuildTaskView::HideStyle(std::function<void()> callBack) {
    const float away = World::ScreenSize().width / 2 - StarX;
    for (const Ref<BuildItem>& item : _taskList) Fade(item->node, 0, FadeTime);
    for (const Ref<Node>& side : {StarBar(), _close.Get()}) {
        MoveX(side, side->Position().x + away, SlideTime).Ease(Ease::InOutBack);
    }
    MoveY(_giftPro, Below * TallFactor(), SlideTime).Ease(Ease::InOutBack).Then(this, std::move(callBack));
}

void BuildTaskView::ChangeAlpha(float alpha) {
    for (const Ref<BuildItem>& item : _taskList) Fade(item->node, alpha, FadeTime);
    for (const Ref<Node>& part : {_giftPro.Get(), StarBar(), _close.Get()}) Fade(part, alpha, FadeTime);
}

void BuildTaskView::ShowStarsHelp() {
    if (node->IsActive()) UIMgr::Instance->PopView("EarnStars2", PopType::Overlay, PopupStyle::None);
}

void BuildTaskView::OnGiftBtnClick() {
    if (IsFreeze() || _isBusy) return;
    RewardsTip::Open(_tipRoot, _giftBtn, AreaProgress().GetCurFinishRewards(), "RewardTip/RewardsTipDown",
                     PropTipType::Right);
}

// --- Tasks and progress

void BuildTaskView::InitTaskList() {
    LogHelp::LogDebug(LogLabel::System, "Tasks.Count:{}", AreaProgress().CurTaskIds.size());
    SetProgress(float(AreaProgress().GetInitProgress()));
    ShowCount();
    _taskList.clear();
    for (const Ref<BuildItem>& slot : _slots) slot->node->SetOn(false);
    for (int task : AreaProgress().CurTaskIds) {
        if (task != AreaProgress().CurFinishId && AreaProgress().GetTaskConfById(task)) AddItem(task);
    }
}

void BuildTaskView::AddItem(int task) {
    const auto slot = std::ranges::find_if(_slots, [](const Ref<BuildItem>& item) { return !item->node->IsOn(); });
    if (slot == _slots.end()) return;  // it appears the next time the screen opens
    _taskList.push_back(*slot);
    (*slot)->SetTaskId(task);
    (*slot)->node->SetOn(true);
    (*slot)->Appear();
}

void BuildTaskView::ShowNewTask() {
    for (int task : AreaProgress().GetNextTaskIds()) AddItem(task);
}

void BuildTaskView::ShowCount() {
    _progressText->SetText(
        fmt::format("{}/{}", AreaProgress().ReturnFinishTaskNum(), AreaProgress().ReturnAllTaskNum()));
}

void BuildTaskView::ApplyFinishedTask() {
    if (AreaProgress().IsFinish()) BuildShow::LoadAreaComplete();
    if (AreaProgress().CurFinishId > 0) {
        Run(UpdateProgress(AreaProgress().GetInitProgress()));
        ShowNewTask();
        AreaProgress().ClearFinishTaskId();
    } else if (AreaProgress().IsFinish()) {
        Run(BuildShow::FollowWithGift(this, 0.5, true));
    }
}

Routine BuildTaskView::UpdateProgress(int before) {
    constexpr double BarTime = 0.3;
    if (AreaProgress().IsFinish()) Run(BuildShow::FollowWithGift(this, BarTime + 0.2, true));
    co_await TweenValue(this, before, AreaProgress().GetProgress(), BarTime, {this, &BuildTaskView::SetProgress});
    ShowCount();
}

Routine BuildTaskView::Pulse() {
    while (true) {
        co_await Seconds(2);
        for (const Ref<BuildItem>& item : _taskList) item->ShowLight();
    }
}

// --- Building

void BuildTaskView::OnDoitClick(Ref<BuildItem> item) {
    if (IsFreeze() || _isBusy || AreaProgress().TaskIsFinish(item->TaskId())) return;
    if (_guideView) _guideView->HideGuideExplainTxt();
    if (HasStars(AreaProgress().GetTaskCost(item->TaskId()))) {
        Run(Build(item));
        return;
    }
    const bool isGuide = bool(_guideView);
    CloseGuideView();
    const auto popup = UIMgr::Instance->Open<EarnStarsView>("EarnStars", PopType::Overlay);
    if (popup) popup->IsGuide = isGuide;
}

// Call after ChangeAlpha, which fades only the items in _taskList.
void BuildTaskView::HideCurBuildItem(Ref<BuildItem> item) {
    _flyStar->SetPosition(item->node->Position());
    std::erase(_taskList, item);
}

Routine BuildTaskView::Build(Ref<BuildItem> item) {
    const int task = item->TaskId();
    const InputBlock block = Block(Input::Touches);
    _isBusy = true;
    _pulsing.End();
    if (_guideView) _guideView->GuideOver(false);  // the highlighted marker would cover the flying stars
    co_await StarBar()->Get<TopBar>()->PlayUseStar(AreaProgress().GetTaskCost(task), item->Star());

    _isStarLeaving = false;
    AreaProgress().PayTask(task);  // starts the room's build animation
    ChangeAlpha(0);
    HideCurBuildItem(item);
    for (const Ref<BuildItem>& other : _taskList) other->ShowPrice();
    co_await Until([this] { return _isStarLeaving; });

    item->node->SetOn(false);
    co_await FlyStarToPro();
    Wait(this, 0.2).Then(this, [this] { _flyStar->SetOn(false); });
    ApplyFinishedTask();
    _isBusy = false;
    _pulsing = Run(Pulse());
    ShowFingerToClose();
}

Tween BuildTaskView::FlyStarToPro() {
    ChangeAlpha(1);
    _flyStar->SetOn(true);
    const Point start = _flyStar->WorldPosition(), end = _handle->WorldPosition(), delta = end - start;
    const float side = start.x > end.x ? 1 : -1;
    LogHelp::LogDebug(LogLabel::System, "position.y {} 0", side > 0 ? '<' : '>');
    const Point bend = start + delta / 3 + Point{side, 0}, low = start + delta * (2 / 9.f) + Point{2 * side, -3};
    return MoveWorldCurve(_flyStar, end, bend, low, FlyTime).Ease(Ease::OutSine);
}

// --- The guide

void BuildTaskView::JudgeGuide() {
    auto& user = User();
    if (user.Level == 1 || !GuideDefine::IsGuideOpen) return;
    if (GuideMainData::HasGuide(GuideID::Buid)) {
        GuideMainData::NextGuide();
        ShowGuide(-ExplainY);
        HomeView::Instance->NextMoveInShowLevelReady();
    } else if (!_taskList.empty() && HasStars(1) && user.CompatibleData.OldBuildGuide && !user.IsFinishNewBuildGuide) {
        ShowGuide(_taskList[0]->node->WorldPosition().y > 0 ? -ExplainY : ExplainY);
        if (_guideView) _guideView->SetTouchEndGuide();
        user.SetIsFinishNewBuildGuide(true);
    }
}

void BuildTaskView::ShowGuide(float explainY) {
    _guideView = _taskList.empty() ? nullptr : GuideMainView::Add(*this);
    if (!_guideView) {  // an overlay without a target would take every touch
        GuideMainData::IsHaveGuide = false;
        return;
    }
    _guideView->SetGuideExplainTxt("^guide_base_100004");
    _guideView->SetExplainTxtPos({-7, explainY});
    _guideView->SetGuideBtn(_taskList[0]->node);
}

void BuildTaskView::ShowFingerToClose() {
    if (_taskList.empty()) CloseGuideView();
    if (_guideView) _guideView->SetReversalGuideBtn(_taskList[0]->node);
}

void BuildTaskView::CloseGuideView() {
    if (_guideView) _guideView->EndGuide();
}
