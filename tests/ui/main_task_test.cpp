// What opens by itself at home comes one after the other.
#include "core/singleton.h"
#include "foundation/cache.h"
#include "foundation/neighbours.h"
#include "support/scene_test.h"
#include "ui/event_system_helper.h"
#include "ui/main_task_controller.h"
#include "ui/ui_mgr.h"

namespace {

std::string Trace;
Action Done;  // ends the one that was run last

bool Yes() {
    Trace += "? ";
    return true;
}
bool No() {
    Trace += "- ";
    return false;
}
template <char Name>
void Show(const Action& done) {
    Trace += std::string(1, Name) + ' ';
    Done = done;
}

class MainTasksTest : public SceneTest {
protected:
    MainTasksTest() {
        Trace.clear();
        scene->Add<EventSystem>();
        scene->Add<EventSystemHelper>();
        const Ref<UIMgr> ui = scene->Add<UIMgr>();
        ui->OnAllViewClosed = [] { Trace += "home "; };
        ui->SetAutoMoveIn(false);
        tasks = scene->Add<MainTaskController>();
        tasks->OnCompletedAllTasks = [] { Trace += "all "; };
        RunFrames(1);
    }
    ~MainTasksTest() override { Cache = {}; }
    static std::string Take() { return std::exchange(Trace, {}); }

    Ref<MainTaskController> tasks;
};

TEST_F(MainTasksTest, ComeInOrderWithPausesBetween) {
    const MainTask list[] = {{"a", Yes, Show<'a'>, 0.3}, {"b", No, Show<'b'>}, {"c", Yes, Show<'c'>}, {}};
    tasks->InitTasks(list);
    EXPECT_FALSE(MainTaskController::IsCompletedAllTasks());
    tasks->RunTasks();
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
    EXPECT_EQ(Take(), "all home ") << "no pause behind the last one";
    EXPECT_TRUE(EventSystem::TakesTouches());
    EXPECT_TRUE(UIMgr::Instance->IsAutoMoveIn());
    EXPECT_TRUE(MainTaskController::IsCompletedAllTasks());
}

TEST_F(MainTasksTest, WhoLeavesTheHomeSkipsTheRest) {
    AskNeighbours().areRewardsFlying = [] { return true; };
    const MainTask list[] = {{"a", Yes, Show<'a'>}, {"b", Yes, Show<'b'>}, {"c", Yes, Show<'c'>}};
    tasks->InitTasks(list);
    tasks->RunTasks();
    MainTaskController::ClearTaskQueue();
    Take();
    Done();
    EXPECT_EQ(Take(), "all home ");
    EXPECT_FALSE(EventSystem::TakesTouches()) << "rewards are still flying";
}

}  // namespace
