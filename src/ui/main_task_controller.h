// What opens by itself at home, one after the other: results of the level, gifts, offers. Each stands in the room that
// knows it:
//     const RegisterMainTask sign({"DailySign", IsSignOpen, [](const Action& done) { ... }});
#pragma once
#include <deque>
#include <functional>
#include <span>

#include "engine/base/delegate.h"
#include "engine/scene/component.h"

struct MainTask {
    const char* name = "";
    std::function<bool()> isEnabled;              // whether it is wanted now; asked once, whatever others answer
    std::function<void(const Action& done)> run;  // shows it, and calls `done` when the player has dismissed it
    double pause = 0.1;                           // seconds until the next one begins
};
struct RegisterMainTask {  // its place in the order goes by its name, see the .cpp
    explicit RegisterMainTask(const MainTask& task);
};
std::span<const MainTask> MainTasks();

class MainTaskController : public Component {
public:
    static inline Ref<MainTaskController> Instance;  // at home; a new one for each visit

    // True also where there is none.
    static bool IsCompletedAllTasks() { return !Instance || (!Instance->_running && Instance->QueueIsNull()); }
    static void ClearTaskQueue();  // the running one still ends
    bool QueueIsNull() const { return _taskQueue.empty(); }
    Action OnCompletedAllTasks;  // once, when the last one has ended

    void OnCreate() override { Instance = this; }
    void InitTasks(std::span<const MainTask> tasks);
    void RunTasks();

private:
    void OnTaskCompleted(const MainTask* task);
    Routine DelayRunTask(double seconds);

    std::deque<const MainTask*> _taskQueue;
    const MainTask* _running = nullptr;
    bool _isPausing = false;  // it has ended, the next one is still to begin
};
