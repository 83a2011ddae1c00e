#include "engine/scene/routine.h"

#include "support/expect_log.h"
#include "support/scene_test.h"

namespace {

std::string Steps;

struct Local {
    const char* name;
    explicit Local(const char* name) : name(name) {}
    ~Local() { Steps += std::string("~") + name + " "; }
};

struct Player : Component {
    bool flag = false;
    RoutineHandle other;

    Routine Count(int to) {
        const Local local("count");
        for (int i = 0; i < to; i++) {
            Steps += std::to_string(i) + " ";
            co_await Seconds(0.1);
        }
        Steps += "end ";
    }
    Routine Outer() {
        const Local local("outer");
        co_await Count(2);
        Steps += "after ";
    }
    Routine Join() {
        co_await other;
        Steps += "joined ";
    }
    Routine WaitForFlag() {
        co_await Until([this] { return flag; });
        Steps += "flag ";
    }
    Routine Phases() {
        co_await PhysicsStep();
        Steps += "physics ";
        co_await NextFrame();
        Steps += "frame ";
        co_await FrameEnd();
        Steps += "end ";
    }
    Routine SwitchOff() {
        const Local local("off");
        co_await NextFrame();
        node->SetOn(false);
        Steps += "off ";
        co_await NextFrame();
        Steps += "never ";
    }
    Routine UseDead(Ref<Player> dead) {
        co_await NextFrame();
        dead->flag = true;
        Steps += "never ";
    }
    void OnFrame() override { Steps += "| "; }
};

class Routines : public SceneTest {
protected:
    Routines() { Steps.clear(); }
    static std::string Take() { return std::exchange(Steps, {}); }
    Ref<Player> player = Node::Make("player", scene)->Add<Player>();
};

TEST_F(Routines, RunToTheirFirstWaitAndResumeByGameTime) {
    const RoutineHandle handle = player->Run(player->Outer());
    EXPECT_EQ(Take(), "0 ");
    RunFrames(1);
    EXPECT_EQ(Take(), "| ");
    RunFrames(1);
    EXPECT_EQ(Take(), "| 1 ");
    RunFrames(2);
    EXPECT_EQ(Take(), "| | end ~count ");
    EXPECT_TRUE(handle);
    RunFrames(1);
    EXPECT_EQ(Take(), "| after ~outer ");
    EXPECT_FALSE(handle);
}

TEST_F(Routines, EndWithTheirHandleOrNode) {
    RoutineHandle outer = player->Run(player->Outer());
    Take();
    outer.End();
    EXPECT_EQ(Take(), "~count ~outer ");
    player->Run(player->SwitchOff());
    RunFrames(1);
    EXPECT_EQ(Take(), "| off ~off ");
    RunFrames(2);
    EXPECT_FALSE(player->Run(player->Outer()));
    EXPECT_TRUE(Logged("is inactive"));
    EXPECT_EQ(Take(), "");
}

TEST_F(Routines, ResumeInTheFrameAfterTheJoinedOneEnds) {
    player->other = player->Run(player->WaitForFlag());
    player->Run(player->Join());
    player->Run(player->Join());
    player->flag = true;
    RunFrames(1);
    EXPECT_EQ(Take(), "| flag ");
    RunFrames(1);
    EXPECT_EQ(Take(), "| joined joined ");
    player->Run(player->Join());  // joins a coroutine that has already ended
    EXPECT_EQ(Take(), "");
    RunFrames(1);
    EXPECT_EQ(Take(), "| joined ");
}

TEST_F(Routines, WaitForThePhasesOfAFrame) {
    player->Run(player->Phases());
    RunFrames(1);
    EXPECT_EQ(Take(), "physics | ");
    RunFrames(1);
    EXPECT_EQ(Take(), "| frame end ");
}

TEST_F(Routines, ADeadReferenceEndsOnlyTheCoroutine) {
    StopAtDeadReference = false;
    const Ref<Player> dead = Node::Make("dead", scene)->Add<Player>();
    const RoutineHandle handle = player->Run(player->UseDead(dead));
    dead->node->Destroy();
    RunFrames(1);
    StopAtDeadReference = true;
    EXPECT_FALSE(handle);
    EXPECT_TRUE(Logged("used an object that has gone"));
    EXPECT_EQ(Take(), "| ");
}

}  // namespace
