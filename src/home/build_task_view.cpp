/*
 * Lets the player spend stars on the open tasks of the current room. Coming in fills the slots and
 * slides the bars in; a tap on a slot starts Build, which pays, waits for the room's sparks and
 * sends a star to the progress bar. FollowUp then adds the next tasks, moves the bar and, when the
 * room is finished, hands over to the gift. While this runs, _isBusy keeps further taps out.
 */
#include "home/build_task_view.h"

#include "core/event_bus.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "foundation/data_manager.h"
#include "home/area_module.h"
#include "home/build_show.h"
#include "rewards/effect_mgr.h"
#include "rewards/prop_module.h"
#include "rewards/rewards_tip.h"
#include "ui/top_bar.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<BuildTaskView> BuildTaskViewClass("BuildTaskView");

constexpr int SlotCount = 3;                   // the tables never open more at once
constexpr float Bottom = -830, Below = -1300;  // of the progress panel, on a screen of 9:16
constexpr double SlideTime = 0.3, FadeTime = 0.3, FlyTime = 0.8;
constexpr float StarX = -150, CloseX = 100;  // beside the star counter's place at rest

// Moves the panel lower on screens taller than 9:16. At 1080 by 2400 the factor is 1.25, so Bottom
// becomes -1037.5; wider screens stay at 1.
float TallFactor() {
    const Size screen = World::ScreenSize();
    return std::max(1.f, screen.height / screen.width * 9 / 16);
}

AreaModule& Area() {
    return DataManager::Get<AreaModule>();
}

}  // namespace

void BuildTaskView::StartInit() {
    BaseView::StartInit();
    // The full width of the bar, from which SetProgress works out the handle's inset.
    _barWidth = _handle->Parent()->GetSize().width;
    for (int i = 0; i < SlotCount; i++) {
        const Ref<BuildItem> slot = node->Find("AreaBuildItem" + std::to_string(i))->Get<BuildItem>();
        slot->node->Get<Button>()->onClick.Add({this, [this, slot] { OnDoitClick(slot); }});
        _slots.push_back(slot);
    }
    const Ref<Button> gift = _giftPro->Find("Gift")->Get<Button>();
    gift->onClick.Add({this, [this, gift] {
                           if (IsFreeze() || _isBusy) return;
                           RewardsTip::Open(_giftPro->Find("TipRoot"), gift, Area().GetCurFinishRewards(),
                                            "RewardTip/RewardsTipDown");
                       }});
    // Build waits for this flag before it lets the star fly.
    EnumEvent::Register(EventDefine::BuildShowFlyStar, {this, [this] { _isStarLeaving = true; }});
}

Ref<Node> BuildTaskView::StarBar() const {
    return PopMask->Find("Top/TopNode/TopStar");
}

// --- Coming and going

void BuildTaskView::ReinvokeInOnEnable() {
    BaseView::ReinvokeInOnEnable();
    // OnEnable sets the flag and ShowPopupStyle clears it. In between, this fills the view; a call
    // without a new OnEnable leaves everything as it stands.
    if (!_isComing) return;
    // A Build that didn't reach its end would have left this set, and the slots would then refuse
    // taps.
    _isBusy = false;
    _flyStar->SetOn(false);
    ShowTasks();
    ShowStarBar();
    StarBar()->Get<Button>()->onClick.AddOnce({this, &BuildTaskView::ShowStarsHelp});  // popups share it
    if (Area().CurFinishId > 0 || Area().IsFinish()) Run(FollowUp());  // what the last visit didn't get to
    Run(Pulse());
}

void BuildTaskView::ShowPopupStyle(bool) {
    // Taken and cleared in one step, so the slide plays once for each time the view comes in.
    if (std::exchange(_isComing, false)) SlideIn();
    AllowRaycast();
    ChangeViewState(ViewState::Normal);
}

void BuildTaskView::SlideIn() {
    const float tall = TallFactor(), away = World::ScreenSize().width / 2;
    FadeAll(1);
    _giftPro->SetPosition({0, Below * tall});
    MoveY(_giftPro, Bottom * tall, SlideTime).Ease(Ease::InOutBack);
    TopBars::ResetAll(PopMask);
    const Ref<Node> stars = StarBar();
    // Read after the bars are reset, so the offsets of an earlier slide don't add up.
    const float rest = stars->Position().x;
    stars->SetX(rest + away);
    // The close button is placed from the star counter's rest too, which keeps the two 250 apart
    // once they are in.
    _close->SetX(rest + away);
    MoveX(stars, rest + StarX, SlideTime).Ease(Ease::InOutBack);
    MoveX(_close, rest + CloseX, SlideTime).Ease(Ease::InOutBack);
}

void BuildTaskView::HideStyle(std::function<void()> callBack) {
    // The counter stands at rest - 150, so the extra 150 brings it back to where SlideIn began. On
    // a width of 1080 it moves by 690, from rest - 150 to rest + 540.
    const float away = World::ScreenSize().width / 2 - StarX;
    for (const Ref<BuildItem>& slot : _slots) Fade(slot->node, 0, FadeTime);
    for (const Ref<Node>& side : {StarBar(), _close.Get()}) {
        MoveX(side, side->Position().x + away, SlideTime).Ease(Ease::InOutBack);
    }
    // The side parts take the same time, so the callback on this one tween marks the end of the
    // whole slide.
    MoveY(_giftPro, Below * TallFactor(), SlideTime).Ease(Ease::InOutBack).Then(this, std::move(callBack));
}

void BuildTaskView::FadeAll(float alpha) {
    for (const Ref<BuildItem>& slot : _slots) Fade(slot->node, alpha, FadeTime);
    for (const Ref<Node>& part : {_giftPro.Get(), StarBar(), _close.Get()}) Fade(part, alpha, FadeTime);
}

void BuildTaskView::ShowStarsHelp() {
    // The bar is shared, so a press may come while this view is hidden; nothing opens then.
    if (node->IsActive()) UIMgr::Instance->PopView("EarnStars2", PopType::Overlay, PopupStyle::None);
}

// --- The tasks

void BuildTaskView::ShowTasks() {
    for (const Ref<BuildItem>& slot : _slots) slot->node->SetOn(false);
    for (int task : Area().CurTaskIds) {
        // The piece just finished gets no slot, as it is already paid for.
        if (task != Area().CurFinishId) AddItem(task);
    }
    // Begins at the earlier share, from which FollowUp moves the bar on.
    SetProgress(float(Area().GetInitProgress()));
}

void BuildTaskView::AddItem(int task) {
    if (!Area().GetTaskConfById(task)) return;
    // The first slot that is off takes the task. With all of them in use the task is not shown.
    for (const Ref<BuildItem>& slot : _slots) {
        if (slot->node->IsOn()) continue;
        slot->SetTaskId(task);
        slot->node->SetOn(true);
        return slot->Appear();
    }
}

void BuildTaskView::SetProgress(float percent) {
    Insets inset = _handle->GetPlacement().inset;
    // The inset is the empty part: with a bar of 400, 25 percent leaves 300 free on the right. The
    // text beside it comes from the task counts, so it doesn't run along with the bar.
    inset.right = _barWidth * (1 - percent / 100);
    _handle->SetInset(inset);
    _progressText->SetText(std::to_string(Area().ReturnFinishTaskNum()) + "/" +
                           std::to_string(Area().ReturnAllTaskNum()));
}

Routine BuildTaskView::Pulse() {
    while (true) {
        co_await Seconds(2);
        for (const Ref<BuildItem>& slot : _slots) {
            // Slots don't pulse during a build, when they are being faded and scaled by other
            // steps.
            if (!_isBusy && slot->node->IsOn()) slot->ShowLight();
        }
    }
}

// --- Building

void BuildTaskView::OnDoitClick(Ref<BuildItem> item) {
    if (IsFreeze() || _isBusy || Area().TaskIsFinish(item->TaskId())) return;
    if (DataManager::Get<PropModule>().IsEnough(PropID::Star, Area().GetTaskCost(item->TaskId()))) {
        Run(Build(item));
    } else {
        UIMgr::Instance->PopView("EarnStars", PopType::Overlay, PopupStyle::Bounce);
    }
}

Routine BuildTaskView::Build(Ref<BuildItem> item) {
    const int task = item->TaskId(), cost = Area().GetTaskCost(task);
    _isBusy = true;
    // Held by this variable until the routine ends, so the block covers FollowUp as well.
    const TouchBlock block = BlockTouches();
    const Ref<TopBar> stars = StarBar()->Get<TopBar>();
    co_await stars->PlayUseStar(cost, item->Star());

    // Cleared before PayTask, because paying starts the build whose sparks set it. Cleared
    // afterwards, it could wipe out the signal and leave the wait below without an end.
    _isStarLeaving = false;
    Area().PayTask(task);  // the room begins to build it
    _flyStar->SetPosition(item->node->Position());
    // Takes the controls out of sight while the piece appears in the room.
    FadeAll(0);
    co_await Until([this] { return _isStarLeaving; });

    // Frees the slot, so that FollowUp can give it to a task that has just opened.
    item->node->SetOn(false);
    FadeAll(1);
    _flyStar->SetOn(true);
    const Point start = _flyStar->WorldPosition(), end = _handle->WorldPosition(), way = end - start;
    // Bends the path outwards, to the side the star starts from. From (9, 9) to (0, 0), side is 1,
    // bend is (7, 6) and low is (9, 4).
    const float side = start.x > end.x ? 1 : -1;
    const Point bend = start + way / 3 + Point{side, 0}, low = start + way * (2 / 9.f) + Point{2 * side, -3};
    co_await MoveWorldCurve(_flyStar, end, bend, low, FlyTime).Ease(Ease::OutSine);
    _flyStar->SetOn(false);
    co_await FollowUp();
    _isBusy = false;
}

Routine BuildTaskView::FollowUp() {
    // Both are taken before the finished task is cleared, so the bar runs from the old share to
    // the new one whatever that call changes.
    const int before = Area().GetInitProgress(), now = Area().GetProgress();
    for (int task : Area().GetNextTaskIds()) AddItem(task);
    if (Area().CurFinishId > 0) Area().ClearFinishTaskId();
    co_await Vary(this, before, now, 0.3, {this, &BuildTaskView::SetProgress});
    // The gift waits until the bar has arrived, and a room with tasks left ends here.
    if (!Area().IsFinish()) co_return;
    co_await Seconds(0.2);
    BuildShow::Instance->OpenGift();
}
