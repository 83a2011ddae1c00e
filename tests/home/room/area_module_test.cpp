#include "home/room/area_module.h"

#include "core/event_bus.h"
#include "foundation/tables/config_mgr.h"
#include "home/room/area_conf.h"
#include "support/player_test.h"

namespace {

using Ids = std::vector<int>;

class AreaModuleTest : public PlayerTest {
protected:
    static Ids Build(int task) {
        AreaProgress().FinishTask(task);
        const Ids opened = AreaProgress().GetNextTaskIds();
        AreaProgress().ClearFinishTaskId();
        return opened;
    }
    static void BuildAll() {
        for (int task = 1; task <= AreaProgress().ReturnAllTaskNum(); task++) Build(task);
    }
};

TEST_F(AreaModuleTest, TasksOpenWhenAllBeforeThemAreDone) {
    EXPECT_EQ(AreaProgress().CurTaskIds, Ids{1});
    EXPECT_EQ(Build(1), (Ids{2, 3}));
    EXPECT_EQ(Build(2), Ids());
    EXPECT_EQ(AreaProgress().CurTaskIds, Ids{3});
    EXPECT_EQ(AreaProgress().GetProgress(), 33);
    EXPECT_EQ(Build(3), Ids{4});
    EXPECT_EQ(Build(4), (Ids{5, 6}));
    Build(6);
    EXPECT_FALSE(AreaProgress().IsFinish());
    Build(5);
    EXPECT_TRUE(AreaProgress().IsFinish());
    EXPECT_EQ(AreaProgress().GetProgress(), 100);
}

TEST_F(AreaModuleTest, ATaskJustDoneWaitsForItsFollowersThroughARestart) {
    int seen = 0;
    EnumEvent::Register(EventDefine::AreaTaskFinish, [&] { seen = AreaProgress().CurFinishId; });
    AreaProgress().FinishTask(1);
    EXPECT_EQ(seen, 1);
    Restart();
    EXPECT_EQ(AreaProgress().CurTaskIds, Ids{1});
    EXPECT_EQ(AreaProgress().GetInitProgress(), 0);
    EXPECT_EQ(AreaProgress().GetProgress(), 16);
    EXPECT_EQ(AreaProgress().PeekNextTasks(), (Ids{2, 3}));
    EXPECT_EQ(AreaProgress().GetNextTaskIds(), (Ids{2, 3}));
    EXPECT_EQ(AreaProgress().GetNextTaskIds(), Ids());  // they are open already
    Restart();
    AreaProgress().ClearFinishTaskId();
    EXPECT_EQ(AreaProgress().CurTaskIds, (Ids{2, 3}));
    AreaProgress().FinishTask(1);
    EXPECT_EQ(AreaProgress().CurFinishId, 0);
}

TEST_F(AreaModuleTest, ARoomSavedWithOtherTasksCanStillBeFinished) {
    Build(1);
    AreaProgress().CurTaskIds = {1, 77};  // one is done, the other gone; 2 and 3 would never open
    AreaProgress().Save();
    Restart();
    AreaProgress().Tasks();
    EXPECT_EQ(AreaProgress().CurTaskIds, (Ids{2, 3}));
}

TEST_F(AreaModuleTest, TheNextAreaOpensAfterTheRewards) {
    std::pair<int, int> unlocked;
    EnumEventIntParam::Register(EventDefine::AreaUnlock, [&](int before) { unlocked = {before, AreaProgress().Id}; });
    BuildAll();
    AreaProgress().UnlockNewArea();
    EXPECT_EQ(AreaProgress().Id, 1);
    AreaProgress().ReceivedRewards();
    AreaProgress().UnlockNewArea();
    EXPECT_EQ(unlocked, (std::pair(1, 2)));
    Restart();
    EXPECT_EQ(AreaProgress().Id, 2);
    EXPECT_EQ(AreaProgress().CurTaskIds, Ids{1});
    EXPECT_EQ(AreaProgress().ReturnFinishTaskNum(), 0);
    EXPECT_FALSE(AreaProgress().Received);
    EXPECT_EQ(AreaProgress().GetCurAreaName(), "Kitchen");

    const int last = ConfigMgr::Get<AreaConf>().Count();
    AreaProgress().ResetData(last);
    BuildAll();
    AreaProgress().ReceivedRewards();
    EXPECT_TRUE(AreaProgress().IsFinishAndReceived());
    AreaProgress().UnlockNewArea();
    EXPECT_EQ(AreaProgress().Id, last);
}

TEST_F(AreaModuleTest, AnAreaWhoseTasksCannotBeReadIsNotDone) {
    AreaProgress().ResetData(99);
    EXPECT_TRUE(Logged("Config/Area99.json"));
    AreaProgress().ReceivedRewards();
    EXPECT_FALSE(AreaProgress().IsFinishAndReceived());
    EXPECT_EQ(AreaProgress().GetProgress(), 0);
    AreaProgress().UnlockNewArea();
    EXPECT_EQ(AreaProgress().Id, 99);
    AreaProgress().Id = 2;  // as if the file were there now
    AreaProgress().Tasks();
    EXPECT_EQ(AreaProgress().CurTaskIds, Ids{1});
}

}  // namespace
