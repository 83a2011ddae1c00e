#include "core/vl_thread.h"

#include <thread>

#include "core/coroutine_help.h"
#include "core/unused/vl_event_center.h"
#include "engine/time/clocks.h"
#include "support/scene_test.h"

namespace {

class ThreadTest : public SceneTest {
protected:
    ThreadTest() { FreeSingletons(); }
    ~ThreadTest() override { GameTime().scale = 1; }
    void Post(const char* word, float delay) {
        VLThread::RunOnMainThread([this, word] { calls += word; }, delay);
    }
    std::string Take() { return std::exchange(calls, {}); }
    std::string calls;
};

TEST_F(ThreadTest, RunsPostsInTheirOrderOnceTheirTimeHasPassed) {
    GameTime().scale = 0;  // delays use unscaled time
    Post("a", 0.1f);
    Post("b", 0);
    Post("c", 0.1f);
    VLThread::RunOnMainThread([this] { Post("again", 0); });
    EXPECT_EQ(Take(), "");
    RunFrames(1, 0.04);
    EXPECT_EQ(Take(), "b");
    RunFrames(1, 0.04);
    EXPECT_EQ(Take(), "again");
    RunFrames(1, 0.04);
    EXPECT_EQ(Take(), "ac");
    Post("exactly", 0.1f);
    RunFrames(2, 0.05);
    EXPECT_EQ(Take(), "exactly");
    RunFrames(3);
    EXPECT_EQ(Take(), "");
}

TEST_F(ThreadTest, RunsAtOnceOnlyInTheMainThread) {
    VLThreadReal::RunOnMainThread([this] { calls += "here"; });
    EXPECT_EQ(Take(), "here");
    std::thread([this] {
        VLThreadReal::RunOnMainThread([this] { calls += "there"; });
        Post("late", 0.07f);
    }).join();
    EXPECT_EQ(Take(), "");
    RunFrames(1);
    EXPECT_EQ(Take(), "there");
    RunFrames(1);
    EXPECT_EQ(Take(), "late");
}

TEST_F(ThreadTest, CoroutineHelpIsUniqueAndCallsBackLater) {
    const Ref<CoroutineHelp> first = World::Resident()->Add<CoroutineHelp>();
    const Ref<Node> second = Node::Make("second", scene);
    second->Add<CoroutineHelp>();
    EXPECT_FALSE(second);
    EXPECT_EQ(CoroutineHelp::Instance, first);
    first->PerformCallBack([this] { calls += "now"; }, 0.08);
    first->PerformCallBack([this] { calls += "never"; }, 0.08).End();
    RunFrames(1);
    EXPECT_EQ(Take(), "");
    RunFrames(1);
    EXPECT_EQ(Take(), "now");
}

TEST_F(ThreadTest, PostsEventsByNameToTheirKindOfListeners) {
    VLEventCenter& center = VLEventCenter::Instance();
    const Action plain = [this] { calls += "plain "; };
    const VLEventCenter::ParamAction withParam = [this](const std::any& p) { calls += std::any_cast<const char*>(p); };
    center.AddListener("tea", plain);
    center.AddListener("tea", plain);
    center.PostEvent("tea", "nobody takes it", 0);
    center.PostEvent("TEA");
    EXPECT_EQ(Take(), "");
    center.AddListener("tea", withParam);
    center.PostEvent("tea");
    center.PostEvent("tea", "green", 0);
    EXPECT_EQ(Take(), "plain green");
    center.PostEvent("tea", 0.01f);
    center.PostEvent("tea", "late", 0.01f);
    center.RemoveListener("tea", plain);
    RunFrames(1);
    EXPECT_EQ(Take(), "late");
}

}  // namespace
