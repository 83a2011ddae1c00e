#include "support/pictures.h"

#include "assets/dynamic_image.h"
#include "assets/main_object_loader.h"
#include "assets/res_mgr.h"
#include "assets/sprite_atlas_mgr.h"
#include "assets/webp_async_loader.h"
#include "assets/webp_image.h"
#include "core/event_bus.h"
#include "engine/io/files.h"
#include "engine/io/thread_pool.h"
#include "support/baked_assets.h"
#include "support/expect_log.h"
#include "support/scene_test.h"

namespace {

class LargePictures : public SceneTest {
protected:
    LargePictures() {
        SetBackgroundLockstep(true);
        for (const char* key : {"Common/a", "Common/b", "Game/c"}) pictures.Add(key, 8, 4, 0xff0000);
        pictures.Use();
        const auto one = [this](const std::any& key) { finished += std::any_cast<std::string>(key) + " "; };
        EnumEventParams::Register(EventDefine::WebpLoaderOneFinish, one);
        EnumEvent::Register(EventDefine::WebpLoaderAllFinish, [this] { finished += "all "; });
    }
    ~LargePictures() override {
        FreeSingletons();
        SetBackgroundLockstep(false);
    }
    TestPictures pictures;
    std::string finished;
    WebpAsyncLoader& loader = WebpAsyncLoader::Instance();
};

TEST_F(LargePictures, LoadOneAtATimeAndDispatchEvents) {
    EXPECT_TRUE(loader.TryPrepare("Common/a.bytes"));
    EXPECT_TRUE(loader.TryPrepare("Common/b.bytes"));
    EXPECT_TRUE(loader.TryPrepare("Game/c.bytes"));
    EXPECT_FALSE(loader.TryPrepare("Common/a.bytes"));
    EXPECT_FALSE(loader.TryPrepare("Game/c.bytes"));
    EXPECT_EQ(loader.GetOrWaitLoad("Common/b.bytes"), Picture("Common/b"));  // leaves the queue
    EXPECT_EQ(finished, "");
    RunFrames(3);
    EXPECT_EQ(finished, "Common/a.bytes Game/c.bytes all ");
    EXPECT_TRUE(loader.IsReady("Common/b.bytes"));
    loader.ReleaseSprite("Common/a.bytes");
    EXPECT_FALSE(loader.HasPreparing("Common/a.bytes"));
}

TEST_F(LargePictures, MissingOrCancelledOnesDoNotBlockTheQueue) {
    loader.TryPrepare("Common/a.bytes");
    loader.TryPrepare("nowhere.bytes");
    loader.ReleaseSprite("Common/a.bytes");  // still loading
    RunFrames(3);
    EXPECT_TRUE(Logged("WebpLoading Fail!! nowhere.bytes"));
    EXPECT_EQ(finished, "all ");
    EXPECT_FALSE(loader.HasPreparing("Common/a.bytes"));
    EXPECT_FALSE(loader.GetOrWaitLoad("nowhere.bytes"));
    EXPECT_TRUE(Logged("WebpLoading Fail!!"));
}

TEST_F(LargePictures, AGroupLoadsItsListAndSkipsMissingOnes) {
    WebpGroup group;
    const RoutineHandle loading = scene->Add<ResMgr>()->Run(group.WaitLoadGroup({"Common/a", "nowhere", "Game/c"}));
    EXPECT_FALSE(group.IsReady("Game/c"));
    RunFrames(8);
    EXPECT_FALSE(loading);
    EXPECT_TRUE(group.IsReady("Common/a") && group.IsReady("Game/c"));
    EXPECT_TRUE(Logged("WebpGroup.WaitLoadGroup: nowhere"));
}

class Registry : public SceneTest {
protected:
    const BakedAssets baked;
    Ref<ResMgr> registry = Node::Make("resident", World::Resident())->Add<ResMgr>();
};

TEST_F(Registry, FindsPicturesByTheirAtlas) {
    EXPECT_EQ(SpriteAtlasMgr::GetSprite("GameAtlas", "ball-red"), Picture("board/ball-red"));
    EXPECT_EQ(SpriteAtlasMgr::GetGameSprite("btn-green"), Picture("ui/btn-green"));
    EXPECT_FALSE(SpriteAtlasMgr::GetSprite("MagicHatAtlas", "ball-red"));
    EXPECT_FALSE(SpriteAtlasMgr::GetSprite("NoAtlas", "ball-red"));
    EXPECT_TRUE(Logged("there is no atlas \"NoAtlas\""));
    for (int style = 0; style < 6; style++) EXPECT_TRUE(ResMgr::GetLineMaterial(style));
    EXPECT_FALSE(ResMgr::GetLineMaterial(-1) || ResMgr::GetLineMaterial(6));
}

TEST_F(Registry, ChangesTheBackgroundWhereverItIsShown) {
    const Ref<Sprite> room = Node::Make("room", scene)->Add<Sprite>(), gone = Node::Make("gone", scene)->Add<Sprite>();
    registry->CreateBgSprte("LoungeBg");
    registry->ShowBgSprite(room);
    registry->ShowBgSprite(gone);
    EXPECT_EQ(room->fields.picture, Picture("LoungeBg"));
    gone->node->Destroy();
    registry->CreateBgSprte("KitchenBg");
    EXPECT_EQ(room->fields.picture, Picture("KitchenBg"));
}

TEST_F(Registry, ShowsPicturesByNameAndFolder) {
    const Ref<Node> node = Node::Make("icon", scene);
    const Ref<Image> image = node->Add<Image>();
    const Ref<DynamicStringImage> chosen = node->Add<DynamicStringImage>();
    chosen->SetSpriteByName("piggy_icon_201", "PiggyBank");
    EXPECT_EQ(image->fields.picture.Key(), "PiggyBank/piggy_icon_201");
    chosen->SetSpriteByName("nothing", "PiggyBank");
    EXPECT_EQ(image->fields.picture.Key(), "PiggyBank/piggy_icon_201");
    EXPECT_TRUE(Logged("create fail key = PiggyBank/nothing"));
}

TEST_F(Registry, ExistsOnceAndKeepsTheGuide) {
    const Ref<Node> second = Node::Make("second", World::Resident());
    second->Add<ResMgr>();
    EXPECT_FALSE(second);
    EXPECT_EQ(ResMgr::Instance, registry);
    const Ref<Node> guide = registry->GameGuideObj();
    EXPECT_FALSE(guide->IsOn());
    EXPECT_EQ(registry->GameGuideObj(), guide);
    registry->RemoveGuidView();
    EXPECT_FALSE(guide);
}

TEST_F(Registry, KnowsWhichAtlasesAreInUse) {
    SetBackgroundLockstep(true);
    FreeSingletons();
    registry->Run(SpriteAtlasMgr::LoadAtlasByName("SignAtlas"));
    EXPECT_FALSE(SpriteAtlasMgr::IsStoreInDic("SignAtlas"));
    RunFrames(3);
    EXPECT_TRUE(SpriteAtlasMgr::IsStoreInDic("SignAtlas"));
    SpriteAtlasMgr::ClearAtlas();
    EXPECT_FALSE(SpriteAtlasMgr::IsStoreInDic("SignAtlas"));
    SetBackgroundLockstep(false);
}

TEST_F(Registry, KeepsTheGardenOverScenes) {
    FreeSingletons();
    const Ref<Node> garden = ResMgr::GetTreasureRoom();
    EXPECT_TRUE(Logged("InstantiateSyn!!!!!!! GardenGate  MainCacheRoot"));
    EXPECT_TRUE(garden->IsActive());
    garden->SetParent(scene, Keep::Local);
    MainObjectLoader::Instance().Recycle(false);
    World::SwitchScene("next", [](Ref<Node>) {});
    RunFrames(1);
    EXPECT_EQ(ResMgr::GetTreasureRoom(), garden);
    EXPECT_FALSE(garden->IsOn());
    garden->Destroy();
    EXPECT_TRUE(ResMgr::GetTreasureRoom()) << "a destroyed one is made anew";
}

}  // namespace
