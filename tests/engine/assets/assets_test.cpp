#include "engine/assets/assets.h"

#include "engine/graphics/drawable.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/registered.h"
#include "support/asset_test.h"
#include "support/expect_log.h"

namespace {

class GameAssets : public AssetTest {
protected:
    GameAssets() {
        SetBackgroundLockstep(true);
        WriteAsset("Levels/7.txt", "seven");
        WriteAsset("pictures/Common/bg.webp", "RIFF");
    }
    ~GameAssets() override { SetBackgroundLockstep(false); }
    int called = 0;
    const Action call = [this] { called++; };
};

TEST_F(GameAssets, CallBackInALaterFrameOrFromWait) {
    const Loading<TextAsset> level = Assets::Load<TextAsset>("Levels/7.txt");
    level.WhenDone(call);
    EXPECT_FALSE(level.IsDone());
    EXPECT_FALSE(level.Result());
    EXPECT_EQ(called, 0);
    RunFrames(1);
    EXPECT_EQ(called, 1);
    EXPECT_EQ(level.Result()->text, "seven");
    EXPECT_EQ(level.Result()->name, "7");
    level.WhenDone(call);  // already done, but the callback is still deferred
    EXPECT_EQ(called, 1);
    RunFrames(1);
    EXPECT_EQ(called, 2);

    const Loading<TextAsset> picture = Assets::Load<TextAsset>("Common/bg.bytes");
    picture.WhenDone(call);
    picture.Wait();
    EXPECT_EQ(called, 3);
    EXPECT_EQ(picture.Result()->text, "RIFF");
    RunFrames(2);
    EXPECT_EQ(called, 3);
    level.Release();
}

TEST_F(GameAssets, AreHeldUntilAllHaveReleasedThem) {
    const Loading<TextAsset> first = Assets::Load<TextAsset>("Levels/7.txt"), second = first;
    const Ref<TextAsset> level = Assets::LoadNow<TextAsset>("Levels/7.txt");
    first.Wait();
    EXPECT_EQ(first.Result(), level);
    Assets::Release(level);
    EXPECT_TRUE(level);
    EXPECT_TRUE(first);
    Assets::Release(level);
    EXPECT_FALSE(level);
    EXPECT_FALSE(first);  // its asset was released
    EXPECT_TRUE(second.IsDone());
    Assets::Release(level);
    second.Release();
    const Loading<TextAsset> cancelled = Assets::Load<TextAsset>("Levels/7.txt");
    cancelled.WhenDone(call);
    cancelled.Release();  // while it is loading
    RunFrames(2);
    EXPECT_EQ(called, 0);
}

TEST_F(GameAssets, AListComesInOrderOrNotAtAll) {
    WriteAsset("Levels/8.txt", "eight");
    const auto both = Assets::LoadAll<TextAsset>({"Levels/8.txt", "Levels/7.txt"});
    const auto broken = Assets::LoadAll<TextAsset>({"Levels/7.txt", "Levels/none.txt"});
    RunFrames(1);
    ASSERT_EQ(both.Results().size(), 2);
    EXPECT_EQ(both.Results()[0]->text, "eight");
    EXPECT_TRUE(broken.IsDone());
    EXPECT_TRUE(broken.Results().empty());
    EXPECT_EQ(broken.Failure(), "there is no \"Levels/none.txt\"");
    EXPECT_TRUE(Logged("there is no asset \"Levels/none.txt\""));
    EXPECT_FALSE(Assets::Exists("Levels/none.txt"));
    EXPECT_TRUE(Assets::Exists("Levels/7.txt"));
}

int Prepared = 0;
struct Lantern : Drawable {
    void Prepare() override { Prepared++; }
    void Draw(DrawList&, const Matrix&) override {}
};
const Registered<Lantern> LanternClass("TestLantern");

TEST_F(GameAssets, LoadingATemplatePreparesItsActiveDrawables) {
    WriteAsset("views/assets/Lanterns.json",
               R"({"TestLantern": {}, "children": [{"active": false, "TestLantern": {}}]})");
    Prepared = 0;
    const Loading<Template> lanterns = Assets::Load<Template>("assets/Lanterns");
    RunFrames(1);
    EXPECT_EQ(Prepared, 1);
    lanterns.Release();
}

struct Waiter : Component {
    Ref<Node> made;
    Routine Wait() {
        made = co_await Assets::Load<Node>("assets/Coin.prefab");
        co_await Assets::Load<TextAsset>("Levels/7.txt");
        made->SetName("gold");
    }
};

TEST_F(GameAssets, RoutinesWaitForThem) {
    WriteAsset("views/assets/Coin.json", R"({"size": [9, 9]})");
    const Ref<Waiter> waiter = Node::Make("waiter", scene)->Add<Waiter>();
    waiter->Run(waiter->Wait());
    EXPECT_FALSE(waiter->made);
    RunFrames(1);
    const Ref<Node> coin = waiter->made;
    EXPECT_EQ(coin->Name(), "Coin(Clone)");
    EXPECT_TRUE(coin->IsActive());
    RunFrames(1);
    EXPECT_EQ(coin->Name(), "gold");
    const Ref<Template> made = Assets::LoadNow<Template>("assets/Coin");
    Assets::FreeUnused();
    EXPECT_TRUE(made);
    Assets::Release(made);
    EXPECT_TRUE(made);  // still cached
    Assets::FreeUnused();
    EXPECT_FALSE(made);
    EXPECT_TRUE(coin);
    Assets::Release(coin);
    EXPECT_FALSE(coin);
}

TEST_F(GameAssets, ScenesSwitchOnceLoadedAndActivated) {
    WriteAsset("views/Scene/First.json", R"({"children": [{"name": "Canvas", "anchor": "top"}]})");
    WriteAsset("views/Scene/Second.json", R"({"size": [500, 500], "children": [{"name": "Door"}]})");
    SceneLoading("First").Activate();
    RunFrames(1);
    EXPECT_EQ(World::SceneName(), "First");
    EXPECT_EQ(World::Find("/Canvas")->WorldPosition(), (Point{0, 9.6f}));
    const SceneLoading next("Second");
    RunFrames(2);
    EXPECT_TRUE(next.IsDone());
    EXPECT_EQ(World::SceneName(), "First");
    next.Activate();
    next.Activate();
    RunFrames(1);
    const Ref<Node> door = World::Find("/Door");
    EXPECT_TRUE(door);
    next.Activate();
    RunFrames(1);
    EXPECT_TRUE(door);  // not rebuilt
    SceneLoading("Nowhere").Activate();
    RunFrames(2);
    EXPECT_TRUE(door);
    EXPECT_TRUE(Logged("there is no template \"Scene/Nowhere\""));
}

}  // namespace
