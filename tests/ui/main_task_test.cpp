// The home's task queue runs its tasks one after the other.
#include "core/singleton.h"
#include "foundation/cache.h"
#include "support/scene_test.h"
#include "ui/event_system_helper.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"

namespace {

using enum EMainTaskType;

std::string TaskTrace;
Action Done;  // completes the task that ran last

bool Yes() {
    TaskTrace += "? ";
    return true;
}
bool No() {
    TaskTrace += "- ";
    return false;
}
template <char Name>
void Show(const Action& done) {
    TaskTrace += std::string(1, Name) + ' ';
    Done = done;
}

class MainTasksTest : public SceneTest {
protected:
    MainTasksTest() {
        TaskTrace.clear();
        scene->Add<EventSystem>();
        scene->Add<EventSystemHelper>();
        const Ref<UIMgr> ui = scene->Add<UIMgr>();
        ui->OnAllViewClosed = [] { TaskTrace += "home "; };
        ui->SetAutoMoveIn(false);
        tasks = scene->Add<MainTaskController>();
        tasks->OnCompletedAllTasks = [] { TaskTrace += "all "; };
        RunFrames(1);
    }
    ~MainTasksTest() override {
        MainTaskFactory::Registry() = _registered;
        Done = {};
        Cache = {};
    }
    static std::string Take() { return std::exchange(TaskTrace, {}); }

    void Start(std::vector<MainTaskBase> list) {
        MainTaskFactory::Registry() = std::move(list);
        tasks->InitTasks();
        UIMgr::Instance->TryStopTouchEnable(1000);
        tasks->RunTasks();
    }
    Ref<MainTaskController> tasks;

private:
    std::vector<MainTaskBase> _registered = MainTaskFactory::Registry();
};

TEST_F(MainTasksTest, ComeInOrderWithPausesBetween) {
    Start({{Praise, Yes, Show<'c'>}, {DailySign, No, Show<'b'>}, {GameBack, Yes, Show<'a'>, 0.3}});
    EXPECT_FALSE(MainTaskController::IsCompletedAllTasks());
    EXPECT_TRUE(EventSystem::TakesTouches());
    EXPECT_EQ(Take(), "? - ? a ");
    const Action first = Done;
    first();
    first();
    EXPECT_FALSE(EventSystem::TakesTouches());
    RunFrames(5);
    EXPECT_EQ(Take(), "");
    RunFrames(3);
    EXPECT_EQ(Take(), "c ");
    first();  // late
    EXPECT_EQ(Take(), "");
    Done();
    EXPECT_EQ(Take(), "all home ") << "no pause after the last one";
    EXPECT_TRUE(EventSystem::TakesTouches());
    EXPECT_TRUE(UIMgr::Instance->IsAutoMoveIn());
    EXPECT_TRUE(MainTaskController::IsCompletedAllTasks());
}

TEST_F(MainTasksTest, LeavingTheHomeSkipsTheRest) {
    Start({{GameBack, Yes, Show<'a'>}, {DailySign, Yes, Show<'b'>}, {Praise, Yes, Show<'c'>}});
    MainTaskController::ClearTaskQueue();
    Take();
    Done();
    EXPECT_EQ(Take(), "all home ");
    EXPECT_TRUE(EventSystem::TakesTouches());
}

TEST_F(MainTasksTest, OneThatDropsItsCallbackIsComplete) {
    Start({{GameBack, Yes, Show<'a'>}, {Praise, Yes, Show<'b'>}});
    RunFrames(10);
    EXPECT_EQ(Take(), "? ? a ");
    Done = {};
    RunFrames(10);
    EXPECT_EQ(Take(), "b ");
}

TEST_F(MainTasksTest, PartsOfOneKindRunTogether) {
    Action first;
    Start({{Race, Yes, [&](const Action& done) { first = done; }}, {Race, No, Show<'a'>}, {Race, Yes, Show<'b'>}});
    first();
    first();
    EXPECT_EQ(Take(), "? - ? b ");
    Done();
    EXPECT_EQ(Take(), "all home ");
}

}  // namespace
