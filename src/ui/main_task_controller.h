// Runs the home's tasks one after the other, in a fixed order, with input blocked between them.
#pragma once
#include <deque>
#include <memory>
#include <optional>

#include "engine/scene/component.h"
#include "ui/main_task.h"

class MainTaskController : public Component {
public:
    // Created for each home visit. Its node stays active, so a task's coroutine can run on it.
    static inline Ref<MainTaskController> Instance;

    // Also true when there is no controller.
    static bool IsCompletedAllTasks() { return !Instance || (!Instance->_runningTask && Instance->QueueIsNull()); }
    static void ClearTaskQueue();  // the running task still finishes
    bool QueueIsNull() const { return _taskQueue.empty(); }
    const MainTaskBase* RunningTask() const { return _runningTask ? &*_runningTask : nullptr; }
    Action OnCompletedAllTasks;  // once, when the last one has ended

    void OnCreate() override { Instance = this; }
    void OnFrame() override;
    void InitTasks();
    void RunTasks();  // releases the input block that its caller took

private:
    void Complete();
    void OnTaskCompleted();
    Routine DelayRunTask(double time);

    std::deque<MainTaskBase> _taskQueue;
    std::optional<MainTaskBase> _runningTask;  // also during the pause after it
    std::weak_ptr<void> _token;                // owned by the copies of the running task's `done`
    bool _isAwaiting = false;                  // the running task hasn't completed yet
};
