#include "assets/aab_util.h"
#include "assets/main_object_loader.h"
#include "core/singleton.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/component.h"
#include "support/asset_test.h"
#include "support/expect_log.h"

namespace {

class Groups : public AssetTest {
protected:
    Groups() {
        SetBackgroundLockstep(true);
        for (const char* name : {"1", "2", "3"}) WriteAsset("Levels/" + std::string(name) + ".txt", name);
        WriteAsset("views/Door.json", R"({"at": [30, 40], "size": [9, 9]})");
        WriteAsset("views/Lamp.json", R"({"at": [3, 4], "size": [9, 9]})");
        texts.OnLoadFinished = [this](const std::string& key) { finished += key.substr(7, 1); };
    }
    ~Groups() override {
        texts.ReleaseAll();
        FreeSingletons();
        Assets::FreeUnused();
        SetBackgroundLockstep(false);
    }
    AssetsGroup<TextAsset> texts;
    std::string finished;
};

TEST_F(Groups, LoadOneAtATimeInTheBackground) {
    EXPECT_TRUE(texts.TryPrepare("Levels/1.txt"));
    EXPECT_TRUE(texts.TryPrepare("Levels/none.txt"));
    EXPECT_TRUE(texts.TryPrepare("Levels/2.txt"));
    EXPECT_FALSE(texts.TryPrepare("Levels/1.txt"));  // being loaded
    EXPECT_FALSE(texts.TryPrepare("Levels/2.txt"));  // queued
    EXPECT_FALSE(texts.IsReady("Levels/1.txt"));
    RunFrames(3);
    EXPECT_EQ(finished, "12");  // the missing one doesn't block the queue
    EXPECT_TRUE(Logged("there is no asset \"Levels/none.txt\""));
    EXPECT_FALSE(texts.TryPrepare("Levels/1.txt"));
    EXPECT_EQ(texts.GetOrWait("Levels/1.txt")->text, "1");
}

TEST_F(Groups, BlockForAssetsThatAreStillLoading) {
    texts.TryPrepare("Levels/1.txt");
    texts.TryPrepare("Levels/2.txt");
    texts.TryPrepare("Levels/3.txt");
    EXPECT_EQ(texts.GetOrWait("Levels/1.txt")->text, "1");  // waits for it
    EXPECT_EQ(finished, "1");
    EXPECT_EQ(texts.GetOrWait("Levels/3.txt")->text, "3");  // leaves the queue
    RunFrames(3);
    EXPECT_EQ(finished, "12");

    EXPECT_FALSE(texts.GetOrWait("Levels/none.txt"));
    EXPECT_TRUE(Logged("there is no asset"));
    EXPECT_FALSE(texts.GetOrWait("Levels/none.txt"));  // isn't tried again
    WriteAsset("Levels/none.txt", "some");
    texts.ReleaseOne("Levels/none.txt");
    EXPECT_EQ(texts.GetOrWait("Levels/none.txt")->text, "some");
}

TEST_F(Groups, ReleaseEverything) {
    const Ref<TextAsset> one = texts.GetOrWait("Levels/1.txt");
    texts.TryPrepare("Levels/2.txt");
    texts.TryPrepare("Levels/3.txt");
    texts.ReleaseOne("Levels/2.txt");
    EXPECT_TRUE(Logged("ReleaseOne in loading!! Levels/2.txt"));
    texts.ReleaseOne("Levels/3.txt");
    EXPECT_TRUE(Logged("ReleaseOne in readying!! Levels/3.txt"));
    texts.TryPrepare("Levels/3.txt");
    texts.ReleaseAll();  // with the one that is being loaded
    EXPECT_FALSE(one);
    EXPECT_EQ(finished, "2");
    RunFrames(2);
    EXPECT_FALSE(texts.HasPreparing("Levels/2.txt"));
    EXPECT_FALSE(texts.HasPreparing("Levels/3.txt"));
}

TEST_F(Groups, LoadAListForARoutine) {
    struct Waiter : Component {};
    const Ref<Waiter> waiter = Node::Make("waiter", scene)->Add<Waiter>();
    texts.GetOrWait("Levels/2.txt");
    const RoutineHandle handle = waiter->Run(texts.WaitLoadGroup({"Levels/1.txt", "Levels/2.txt", "Levels/3.txt"}));
    RunFrames(1);
    EXPECT_TRUE(texts.IsReady("Levels/1.txt"));
    EXPECT_TRUE(handle);
    RunFrames(2);
    EXPECT_TRUE(texts.IsReady("Levels/3.txt"));
    EXPECT_FALSE(handle);
}

TEST_F(Groups, ParkInstancesOutOfSight) {
    InstantiateGroup group("Parked");
    group.TryPrepare("Lamp.prefab");
    RunFrames(1);
    const Ref<Node> lamp = group.GetOrWait("Lamp.prefab");
    EXPECT_FALSE(lamp->IsOn());
    EXPECT_EQ(lamp->Parent(), group.GetRoot().Get());
    EXPECT_EQ(lamp->At(), (Point{3, 4}));
    lamp->SetParent(scene, Keep::Local);
    lamp->SetOn(true);
    group.Recycle();
    EXPECT_FALSE(lamp->IsOn());
    World::SwitchScene("next", [](Ref<Node>) {});
    RunFrames(1);
    EXPECT_EQ(group.GetOrWait("Lamp.prefab"), lamp);
    group.ReleaseOne("Lamp.prefab");
    EXPECT_FALSE(lamp);
}

TEST_F(Groups, KeepTheFirstOfTwoInstancesOfAKey) {
    AsynInstantiate cache;
    const Ref<Node> lamp = cache.GetOrWaitObject("Lamp");
    cache.LoadAsync("Lamp");
    RunFrames(2);
    EXPECT_EQ(cache.GetOrWaitObject("Lamp"), lamp);
    EXPECT_EQ(scene->ChildCount(), 0);
    cache.DestroyAll();
    EXPECT_FALSE(lamp);
}

TEST_F(Groups, KeepTemplatesAsLongAsTheirSceneNeedsThem) {
    const Ref<Template> common = AABUtil::LoadCommonPrefab("Lamp"), game = AABUtil::LoadGamePrefab("Door");
    const Ref<Node> door = AABUtil::InstantiateGamePrefab("Door");
    EXPECT_TRUE(door->IsActive());
    EXPECT_EQ(door->Parent(), scene.Get());
    Assets::FreeUnused();
    EXPECT_TRUE(game);
    AABUtil::ReleaseGamePrefab("Door");
    Assets::FreeUnused();
    EXPECT_FALSE(game);
    EXPECT_TRUE(common);
    EXPECT_TRUE(door);
    EXPECT_FALSE(AABUtil::InstantiateMainPrefab("Nothing"));
    EXPECT_TRUE(Logged("there is no template \"Nothing\""));
}

}  // namespace
