#include "ui/main_task_controller.h"

#include <algorithm>
#include <array>
#include <string_view>

#include "core/log_help.h"
#include "foundation/neighbours.h"
#include "ui/ui_mgr.h"

namespace {

constexpr std::array Order = {"PromptView",
                              "Purchases",
                              "GameBack",
                              "NewcomeGiftFinal",
                              "PiggyNoShow",
                              "MagicHatNoShow",
                              "Collect",
                              "TreasureGameBack",
                              "RaceGameBack",
                              "TreasureGift",
                              "GoldPassRewards",
                              "DailySign",
                              "ReturnRewards",
                              "VersionUpdateReward",
                              "VersionTip",
                              "TurnTable",
                              "TreasureFinish",
                              "CollectPopStart",
                              "Race",
                              "PiggyBank",
                              "PiggyBankStart",
                              "CakePage",
                              "ChristmasGift",
                              "NewYearGift",
                              "ValentineGift",
                              "GoldPassPopStart",
                              "MagicHat",
                              "BuyLife",
                              "ATTConsent",
                              "AdConsent",
                              "RaceRewards",
                              "DeepLink",
                              "LevelReady",
                              "Praise"};

auto& All() {  // by place; those that nobody has registered have no name
    static std::array<MainTask, Order.size()> all;
    return all;
}

}  // namespace

RegisterMainTask::RegisterMainTask(const MainTask& task) {
    const size_t place = size_t(std::ranges::find(Order, std::string_view(task.name)) - Order.begin());
    if (place == Order.size()) {
        LogError("the home has no place for {}", task.name);
    } else {
        All()[place] = task;
    }
}

std::span<const MainTask> MainTasks() {
    return All();
}

void MainTaskController::ClearTaskQueue() {
    if (!Instance || Instance->QueueIsNull()) return;
    Instance->_taskQueue.clear();
    LogHelp::LogDebug(LogLabel::System, "MainTask ClearTaskQueue!!!!");
}

void MainTaskController::InitTasks(std::span<const MainTask> tasks) {
    _taskQueue.clear();
    for (const MainTask& task : tasks) {
        bool isEnabled = false;
        if (task.isEnabled) Guarded([&] { isEnabled = task.isEnabled(); });
        LogHelp::LogDebug(LogLabel::System, "InitTasks {} {}", isEnabled ? "IsEnable" : "IsNotEnable", task.name);
        if (isEnabled) _taskQueue.push_back(&task);
    }
}

void MainTaskController::RunTasks() {
    const Ref<UIMgr> ui = UIMgr::Instance;
    if (QueueIsNull()) {
        AskNeighbours().areRewardsFlying() ? ui->TryStopTouchEnable(3000) : ui->SetTouchEnable(true, 30);
        std::exchange(OnCompletedAllTasks, {})();
        ui->SetAutoMoveIn(true);
        if (ui->ViewCount() == 0) ui->OnAllViewClosed();  // the last one may have led on
        return;
    }
    if (_running) return;
    _running = _taskQueue.front();
    _taskQueue.pop_front();
    const MainTask* task = _running;
    Guarded([&] { task->run({this, [this, task] { OnTaskCompleted(task); }}); });
}

void MainTaskController::OnTaskCompleted(const MainTask* task) {
    if (task != _running || _isPausing) return;  // a late or repeated call
    UIMgr::Instance->TryStopTouchEnable(1000);
    if (QueueIsNull()) {
        _running = nullptr;
        RunTasks();
    } else {
        Run(DelayRunTask(task->pause));
    }
}

Routine MainTaskController::DelayRunTask(double seconds) {
    _isPausing = true;
    co_await Seconds(seconds);
    _isPausing = false;
    _running = nullptr;
    RunTasks();
}
