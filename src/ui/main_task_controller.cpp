#include "ui/main_task_controller.h"

#include "core/log_help.h"
#include "engine/base/log.h"
#include "ui/neighbours.h"
#include "ui/popups/ui_mgr.h"

namespace {

using enum EMainTaskType;
constexpr EMainTaskType Order[] = {PromptView,
                                   GameBack,
                                   NewcomeGift,
                                   NewcomeGiftFinal,
                                   PiggyNoShow,
                                   MagicHatNoShow,
                                   Collect,
                                   TreasureGameBack,
                                   TreasureGift,
                                   GoldPassRewards,
                                   DailySign,
                                   ReturnRewards,
                                   VersionUpdateReward,
                                   VersionTip,
                                   TurnTable,
                                   TreasureFinish,
                                   CollectPopStart,
                                   Race,
                                   PiggyBank,
                                   PiggyBankStart,
                                   CakePage,
                                   ChristmasGift,
                                   NewYearGift,
                                   ValentineGift,
                                   GoldPassPopStart,
                                   MagicHat,
                                   BuyLife,
                                   ATTConsent,
                                   AdConsent,
                                   RaceRewards,
                                   DeepLink,
                                   LevelReady,
                                   Praise};

// A task's name in the log is "MainTask" and its type, except for these.
constexpr std::pair<EMainTaskType, const char*> LogNames[] = {{NewcomeGiftFinal, "MainTaskNewcomeFinalGift"},
                                                              {MagicHatNoShow, "MainTaskMagicNoShow"},
                                                              {GoldPassRewards, "MainTaskGoldPassEveryRewards"},
                                                              {Race, "MaintaskRace"},
                                                              {CakePage, "MainTaskCakePack"},
                                                              {ChristmasGift, "MainTaskChristmas"},
                                                              {GoldPassPopStart, "MainTaskGoldPassStart"},
                                                              {BuyLife, "MaintaskBuyLife"}};

void LogTaskStep(EMainTaskType type, const char* step) {
    for (const auto& [kind, name] : LogNames) {
        if (kind == type) return LogHelp::LogDebug(LogLabel::System, "{} {}!!!", name, step);
    }
    LogHelp::LogDebug(LogLabel::System, "MainTask{} {}!!!", NameOf(type), step);
}

}  // namespace

void MainTaskController::ClearTaskQueue() {
    if (!Instance || Instance->QueueIsNull()) return;
    Instance->_taskQueue.clear();
    LogHelp::LogDebug(LogLabel::System, "MainTask ClearTaskQueue!!!!");
}

void MainTaskController::InitTasks() {
    _taskQueue.clear();
    for (const EMainTaskType type : Order) {
        MainTaskBase task = MainTaskFactory::Create(type);
        bool isEnabled = false;
        Guarded([&] { isEnabled = task.IsEnable(); });
        LogHelp::LogDebug(LogLabel::System, "InitTasks {} {}", isEnabled ? "IsEnable" : "IsNotEnable", NameOf(type));
        if (isEnabled) _taskQueue.push_back(std::move(task));
    }
}

void MainTaskController::RunTasks() {
    if (_runningTask) return;
    const Ref<UIMgr> ui = UIMgr::Instance;
    ui->SetTouchEnable(true, 30);
    if (QueueIsNull()) {
        std::exchange(OnCompletedAllTasks, {})();
        ui->SetAutoMoveIn(true);
        if (ui->ViewCount() == 0) ui->OnAllViewClosed();  // the last task may have led to another popup
        return;
    }
    const MainTaskBase task = std::move(_taskQueue.front());
    _taskQueue.pop_front();
    _runningTask = task;
    _isAwaiting = true;
    const std::shared_ptr<void> token = std::make_shared<char>();
    _token = token;
    const Action done{this, [this, token] {
                          if (_token.lock() == token) Complete();
                      }};
    LogTaskStep(task.TaskType, "Run");
    Guarded([&] { task.Run(done); });
}

void MainTaskController::OnFrame() {
    if (!_isAwaiting || !_token.expired()) return;
    LogWarning("the task {} was cut short", NameOf(_runningTask->TaskType));
    Complete();
}

void MainTaskController::Complete() {
    LogTaskStep(_runningTask->TaskType, "OnDismiss");
    _isAwaiting = false;
    _token.reset();
    UIMgr::Instance->TryStopTouchEnable(1000);
    OnTaskCompleted();
}

void MainTaskController::OnTaskCompleted() {
    if (QueueIsNull()) {
        _runningTask.reset();
        RunTasks();
    } else {
        Run(DelayRunTask(_runningTask->DelayTime));
    }
}

Routine MainTaskController::DelayRunTask(double time) {
    co_await Seconds(time);
    if (UIMgr::ViewCount() > 0) {  // the task's popup led to another one, where the player may buy or win something
        UIMgr::Instance->SetTouchEnable(true, 30);
        UIMgr::Instance->SetAutoMoveIn(true);  // brings in the counters that it flies to
        co_await Until(
            [this] { return QueueIsNull() || !(UIMgr::Instance->HasPopView() || Neighbours::isHomeMoving()); });
        UIMgr::Instance->TryStopTouchEnable(1000);
    }
    _runningTask.reset();
    RunTasks();
}
