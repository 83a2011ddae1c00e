/*
 * Connects the saved event to the home page through two main tasks: one animates and claims
 * pending items, the other starts a period that is due. The bar's clock and the change of day can
 * start one too. In all these paths StartNewCollectAct has the last word, and CollectStartNewAct
 * is dispatched after it succeeds, so that listeners read the new period.
 */
#include "events/collect/collect_home.h"

#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "events/collect/collect_act_module.h"
#include "events/collect/collect_progress.h"
#include "events/install.h"
#include "foundation/saves/user_module.h"
#include "home/pages/home_view.h"
#include "level_ui/neighbours.h"
#include "ui/main_task.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<CollectHome> CollectHomeClass("CollectHome");

void DispatchNewPeriod() {
    EnumEvent::Dispatch(EventDefine::CollectStartNewAct);
}

// The current stage, if `more` items would complete it.
std::optional<CollectGoal> GoalWithin(int more) {
    const CollectActModule& event = CollectEvent();
    if (event.IsEndCollectAct() || !event.IsUpgradeLevelAddNum(more)) return {};
    const CollectBaseConf* stage = event.GetCollectConfByTotalNum();
    // The goal is the stage's own size, not the running total or the remainder: a stage from 10 to
    // 30 gives 20.
    return CollectGoal{stage->CollectNum, stage->Reward};
}

bool HasPendingItems() {
    const CollectActModule& event = CollectEvent();
    const bool isOpen = User().Level > event.OpenLevel() || event.PeriodsBeginTime > 0;
    return isOpen && !event.IsEndCollectAct() && event.CacheNum > 0;
}

bool IsPeriodDue() {
    const CollectActModule& event = CollectEvent();
    // After a finished period HasPendingItems is false, so the preceding task claims nothing. Here
    // the check must therefore be the one that respects pending items.
    if (event.IsEndCollectAct()) return event.IsCanStarNewCollectAct();
    if (User().Level == event.OpenLevel() && event.IsStartNewCollectForMainTask()) return true;
    return event.IsCanStarNewCollectActForMainTask();  // the preceding home task claims any pending items
}

const RegisterMainTask MainTaskCollect({EMainTaskType::Collect, HasPendingItems,
                                        [](const Action& done) { CollectHome::Instance->ShowCollect(done); }});
const RegisterMainTask MainTaskCollectPopStart({EMainTaskType::CollectPopStart, IsPeriodDue, [](const Action& done) {
                                                    UIMgr::Instance->SetAutoMoveIn(false);
                                                    CollectHome::Instance->PlayCollectStartView(done);
                                                }});

}  // namespace

void CollectHome::OnStart() {
    constexpr int FirstLevel = 27;  // the locked bar appears a few levels before the event unlocks
    const CollectActModule& event = CollectEvent();
    const bool isNear = event.PeriodsBeginTime > 0 || User().Level >= FirstLevel;
    // A finished period keeps the bar hidden until the next one starts.
    HomeView::Instance->HideCollectProgress(!isNear || event.IsEndCollectAct());
    EnumEvent::Register(EventDefine::ANewDay, {this, &CollectHome::OnNewDayJudegCollect});
}

// --- Items from the last level

void CollectHome::ShowCollect(Action done) {
    _done = std::move(done);
    Run(PlayOut());
}

Routine CollectHome::PlayOut() {
    // Taken before the first wait, so that a later call can store its own callback in the field.
    const Action done = std::exchange(_done, {});
    if (HomeView::Instance->IsUIOut()) {  // an earlier home task left the UI slid out
        HomeView::Instance->UIMoveIn();
        // The items fly to a world position read from the bar once, so the bar must have come to
        // rest.
        co_await Until([] { return !HomeView::Instance->IsMoving(); });
    }
    co_await _bar->PlayOut();
    LogHelp::LogDebug(LogLabel::Collect, "FinishCallBackMainTask!!!");
    done();
}

// --- A new period

void CollectHome::PlayCollectStartView(Action done) {
    CollectActModule& event = CollectEvent();
    // Read before StartNewCollectAct, which replaces the period that this asks about.
    const bool wasComplete = event.IsEndCollectAct();
    if (!wasComplete) LogHelp::LogDebug(LogLabel::Collect, "PlayCollectStartView!!!!");
    // The bar asks every second, at times before the home task has claimed the items of the last period.
    if (event.CacheNum > 0 || !event.StartNewCollectAct()) return done();
    // After a finished period the bar is hidden and must come back first. At the unlock level the
    // chain animation runs and opens the popup itself. Otherwise the bar is already in view and
    // just needs the event.
    if (wasComplete) {
        StartAfterComplete();
    } else if (User().Level == event.OpenLevel()) {
        _done = std::move(done);
        Run(Unlock());
        return;
    } else {
        LogHelp::LogDebug(LogLabel::Collect, "PopView CollectStartView ");
        DispatchNewPeriod();
    }
    HomeView::Instance->Open({"CollectStartView"}, std::move(done));
}

void CollectHome::StartAfterComplete() {
    HomeView::Instance->HideCollectProgress(false);
    LogHelp::LogDebug(LogLabel::Collect, "PopView CollectStartView ");
    // The bar redraws on this event, half a second after it reappears; the callers open the start
    // popup in the meantime.
    Wait(this, 0.5).Then(DispatchNewPeriod);
}

void CollectHome::OnNewDayJudegCollect() {
    CollectActModule& event = CollectEvent();
    // StartNewCollectAct comes last because it changes the save; a busy home or an unfinished
    // period must stop before it.
    if (!HomeView::Instance->IsIdle() || !event.IsEndCollectAct() || !event.StartNewCollectAct()) return;
    StartAfterComplete();
    UIMgr::Instance->PopView("CollectStartView", PopType::Normal, PopupStyle::Bounce);
}

Routine CollectHome::Unlock() {
    const Action done = std::exchange(_done, {});
    const InputBlock block = Block(Input::Touches);
    HomeView::Instance->HideCollectProgress(false);
    HomeView::Instance->UIMoveIn();
    // The bar reacts by redrawing and dropping its lock. This has to precede the animation, which
    // puts the lock back to show it breaking.
    DispatchNewPeriod();
    co_await _bar->Unlock();
    HomeView::Instance->Open({"CollectStartView"}, done);
}

void InstallCollect() {
    Neighbours::collectGoal = GoalWithin;
}
