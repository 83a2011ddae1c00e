#include "home/room/area_module.h"

#include "core/event_bus.h"
#include "foundation/saves/data_manager.h"
#include "home/room/area_task_ctrl.h"
#include "support/player_test.h"

namespace {

using Ids = std::vector<int>;

class AreaModuleTest : public PlayerTest {
protected:
    static AreaModule& Area() { return DataManager::Get<AreaModule>(); }
    static Ids Build(int task) {
        Area().FinishTask(task);
        const Ids opened = Area().GetNextTaskIds();
        Area().ClearFinishTaskId();
        return opened;
    }
};

TEST_F(AreaModuleTest, TasksOpenWhenAllBeforeThemAreDone) {
    EXPECT_EQ(Area().CurTaskIds, Ids{1});
    EXPECT_EQ(Build(1), (Ids{2, 3}));
    EXPECT_EQ(Build(2), Ids());
    EXPECT_EQ(Area().CurTaskIds, Ids{3});
    EXPECT_EQ(Area().GetProgress(), 33);
    EXPECT_EQ(Build(3), Ids{4});
    EXPECT_EQ(Build(4), (Ids{5, 6}));
    Build(6);
    EXPECT_FALSE(Area().IsFinish());
    Build(5);
    EXPECT_TRUE(Area().IsFinish());
    EXPECT_EQ(Area().GetProgress(), 100);
}

TEST_F(AreaModuleTest, ATaskJustDoneWaitsForItsFollowersThroughARestart) {
    int seen = 0;
    EnumEvent::Register(EventDefine::AreaTaskFinish, [&] { seen = Area().CurFinishId; });
    Area().FinishTask(1);
    EXPECT_EQ(seen, 1);
    Restart();
    EXPECT_EQ(Area().CurTaskIds, Ids{1});
    EXPECT_EQ(Area().GetInitProgress(), 0);
    EXPECT_EQ(Area().GetProgress(), 16);
    EXPECT_EQ(Area().PeekNextTasks(), (Ids{2, 3}));
    EXPECT_EQ(Area().GetNextTaskIds(), (Ids{2, 3}));
    EXPECT_EQ(Area().GetNextTaskIds(), Ids());  // they are open already
    Restart();
    Area().ClearFinishTaskId();
    EXPECT_EQ(Area().CurTaskIds, (Ids{2, 3}));
    Area().FinishTask(1);
    EXPECT_EQ(Area().CurFinishId, 0);
}

TEST_F(AreaModuleTest, ARoomSavedWithOtherTasksCanStillBeFinished) {
    Build(1);
    Area().CurTaskIds = {1, 77};  // one is done, the other gone; 2 and 3 would never open
    Area().Save();
    Restart();
    Area().Tasks();
    EXPECT_EQ(Area().CurTaskIds, (Ids{2, 3}));
}

TEST_F(AreaModuleTest, TheNextAreaOpensAfterTheRewards) {
    std::pair<int, int> unlocked;
    EnumEventIntParam::Register(EventDefine::AreaUnlock, [&](int before) { unlocked = {before, Area().Id}; });
    for (int task = 1; task <= 6; task++) Build(task);
    Area().UnlockNewArea();
    EXPECT_EQ(Area().Id, 1);
    Area().ReceivedRewards();
    Area().UnlockNewArea();
    EXPECT_EQ(unlocked, (std::pair(1, 2)));
    Restart();
    EXPECT_EQ(Area().Id, 2);
    EXPECT_EQ(Area().CurTaskIds, Ids{1});
    EXPECT_EQ(Area().ReturnFinishTaskNum(), 0);
    EXPECT_FALSE(Area().Received);
    EXPECT_EQ(Area().GetCurAreaName(), "Kitchen");

    Area().ResetData(6);
    for (int task = 1; task <= 8; task++) Build(task);
    Area().ReceivedRewards();
    EXPECT_TRUE(Area().IsFinishAndReceived());
    Area().UnlockNewArea();
    EXPECT_EQ(Area().Id, 6);  // the last area
}

TEST_F(AreaModuleTest, AnAreaWhoseTasksCannotBeReadIsNotDone) {
    Area().ResetData(99);
    EXPECT_TRUE(Logged("Config/Area99.json"));
    Area().ReceivedRewards();
    EXPECT_FALSE(Area().IsFinishAndReceived());
    EXPECT_EQ(Area().GetProgress(), 0);
    Area().UnlockNewArea();
    EXPECT_EQ(Area().Id, 99);
    Area().Id = 2;  // as if the file were there now
    Area().Tasks();
    EXPECT_EQ(Area().CurTaskIds, Ids{1});
}

}  // namespace
