#include "home/room/room_view.h"

#include "assets/res_mgr.h"
#include "core/event_bus.h"
#include "engine/clips/clip.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "foundation/tables/config_mgr.h"
#include "home/home_test.h"
#include "home/main_loader.h"
#include "home/room/area_conf.h"
#include "home/room/area_module.h"
#include "home/room/area_task_conf.h"
#include "home/room/build_conf_mgr.h"
#include "home/room/room_animations.h"
#include "home/room/room_masks.h"
#include "home/room/room_res_info.h"
#include "rewards/area_effect.h"

namespace {

class RoomViewTest : public HomeTest {
protected:
    RoomViewTest() {
        EnumEvent::Register(EventDefine::BuildShowFlyStar, [this] { trace += "star "; });
        Node::Make("Effects", World::Scene())->Add<AreaEffect>();
        Enter();
    }
    void Enter() {
        const Ref<Node> node = Node::Make("SceneBg", World::Scene());
        node->Add<Sprite>();
        view = node->Add<RoomView>();
        Play(0.6);
    }
    bool IsVisible(const char* piece) const {
        const Ref<Node> room = view->node->Child(0), found = room ? room->Find(piece) : nullptr;
        return found && found->IsActive();
    }

    Ref<RoomView> view;
    std::string trace;
};

TEST_F(RoomViewTest, WhatIsBuiltAppearsAndStays) {
    EXPECT_EQ(view->node->Get<Sprite>()->fields.picture, Picture("LoungeBg"));
    EXPECT_FALSE(IsVisible("1_Window"));
    AreaProgress().FinishTask(1);
    view->UnLockNode(1);
    EXPECT_FALSE(IsVisible("1_Window"));
    Play(0.3);
    EXPECT_TRUE(IsVisible("1_Window"));
    Play(2.5);
    EXPECT_EQ(trace, "star ");

    const Ref<Node> room = view->node->Child(0);
    MainLoader::Instance().CurRoomLoader().RecyleRoom();  // to a level and back
    view->node->Destroy();
    EXPECT_FALSE(room->IsActive());
    Enter();
    EXPECT_EQ(view->node->Child(0), room);
    EXPECT_TRUE(IsVisible("1_Window"));

    view->node->Destroy();  // destroys the room too, so it is loaded again
    Enter();
    EXPECT_NE(view->node->Child(0), room);
    EXPECT_TRUE(IsVisible("1_Window"));
    EXPECT_FALSE(IsVisible("2_Wall"));
}

TEST_F(RoomViewTest, TheWholeRoomIsBuiltOnceMoreAndTheNextOneFollows) {
    for (int task = 1; task <= 6; task++) AreaProgress().FinishTask(task);
    view->node->Destroy();
    Enter();
    int replayed = 0;
    EnumEvent::Register(EventDefine::AreaReplayFinish, [&replayed] { replayed++; });
    view->ReplayBuild();
    Play(3);
    EXPECT_EQ(replayed, 0);
    Play(5);
    EXPECT_EQ(replayed, 6) << "once for each piece";
    MainLoader::Instance().PrepareNextRoom(2);
    AreaProgress().ReceivedRewards();
    AreaProgress().UnlockNewArea();
    EXPECT_EQ(view->node->Get<Sprite>()->fields.picture, Picture("KitchenBg"));
    EXPECT_EQ(view->node->ChildCount(), 1);
    EXPECT_FALSE(IsVisible("1_Window"));
}

TEST_F(RoomViewTest, MasksAndRestingPartsAreSwitchedWhileAPieceIsBuilt) {
    RoomLoader& loader = MainLoader::Instance().CurRoomLoader();
    const Ref<Node> room = view->node->Child(0), piece = loader.GetCacheNode(1);
    loader.AddToRoom(piece);
    const Ref<Node> picture = piece->Find("Picture"), resting = Node::Make("Resting", piece);
    piece->Add<MaskInoutController>()->fields.toIn = {picture};
    piece->Get<AreaNodeInfo>()->fields.normal = {resting};
    for (const bool isReplay : {false, true}) {
        view->Run(isReplay ? PlayReplay(room) : PlayBuild(room, piece));
        EXPECT_EQ(picture->Get<Sprite>()->fields.mask, MaskUse::Inside);
        EXPECT_FALSE(resting->IsOn());
        Play(6);
        EXPECT_EQ(picture->Get<Sprite>()->fields.mask, MaskUse::None);
        EXPECT_TRUE(resting->IsOn());
    }
}

TEST_F(RoomViewTest, TheGardenReplacesAndReleasesTheRoom) {
    const Ref<Node> room = view->node->Child(0), garden = Node::Make("Garden", World::Scene());
    ResMgr::Instance->CreateBgSprte("KitchenBg");
    view->OpenTreasureArea(garden);
    EXPECT_FALSE(room);
    view->ResumeArea();
    Play(0.6);
    EXPECT_FALSE(garden->IsOn());
    EXPECT_EQ(view->node->Get<Sprite>()->fields.picture, Picture("LoungeBg"));
}

TEST(RoomLoader, ReadsTheTaskFromAPiecesName) {
    const std::pair<const char*, int> names[] = {
        {"12_Sofa", 12}, {"3b4", 34}, {"Sofa12", 0}, {"", 0}, {"99999999999", 0}};
    for (const auto& [name, id] : names) EXPECT_EQ(RoomLoader::NodeNameToId(name), id) << name;
}

TEST_F(RoomViewTest, EveryTaskHasAPieceAnIconAndAPosition) {
    for (const auto& [id, area] : ConfigMgr::Get<AreaConf>().Rows()) {
        AreaProgress().ResetData(id);
        const Ref<Node> room = Assets::Make(area.ResourceName + "Prefab", World::Scene());
        const Ref<RoomResInfo> info = room->Get<RoomResInfo>();
        EXPECT_TRUE(Clip::Find(info->fields.replay));
        EXPECT_EQ(BuildConfMgr::Instance().CurBuildConf()->BuildPos.size(), AreaProgress().Tasks().Rows().size());
        for (const auto& [task, conf] : AreaProgress().Tasks().Rows()) {
            const std::string piece = info->GetNodeName(task);
            const Ref<Node> node = Assets::Make(area.ResourceName + "Nodes/" + piece, room);
            ASSERT_TRUE(node) << piece;
            EXPECT_TRUE(Clip::Find(node->Get<AreaNodeInfo>()->fields.clip));
            EXPECT_TRUE(node->Find("Sparks")->FirstChild());
            EXPECT_TRUE(Picture::Exists(area.ResourceName + "Icon/" + conf.Icon));
        }
    }
}

}  // namespace
