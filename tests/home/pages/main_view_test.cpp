// The pager and the pages beside the room.
#include "home/pages/main_view.h"

#include "assets/webp_async_loader.h"
#include "core/platform_facts.h"
#include "engine/ui/scroll.h"
#include "engine/ui/toggle.h"
#include "foundation/saves/user_module.h"
#include "home/home_test.h"
#include "home/room/area_module.h"
#include "home/room/area_task_ctrl.h"
#include "home/room/areas_list_item.h"
#include "home/room/areas_view.h"
#include "home/wardrobe/role_cloths_view.h"
#include "ui/popups/ui_mgr.h"

namespace {

class MainViewTest : public HomeTest {
protected:
    ~MainViewTest() override { Platform() = {}; }
    void Enter() {
        World::Scene()->Add<UIMgr>();
        pager = Assets::Make("View/MainView", World::Scene())->Get<MainView>();
        Play(0.1);
    }
    Ref<Node> Page(const std::string& path) const { return pager->node->Find("ViewNode/" + path); }

    UserModule& user = User();
    Ref<MainView> pager;
};

TEST_F(MainViewTest, ALowEndDeviceActivatesOnlyTheTargetPage) {
    Platform().memory = 1024;
    Enter();
    pager->MoveToClothesView();
    for (const char* page : {"AreasView", "SettingView"}) Page(page)->SetOn(false);  // as after staying on one page
    pager->MoveToAreas();
    EXPECT_TRUE(Page("AreasView")->IsOn());
    EXPECT_FALSE(Page("SettingView")->IsOn());
}

TEST_F(MainViewTest, ItsLoadingOverlayStaysLongEnoughToBeSeen) {
    Enter();
    int calls = 0;
    pager->ShowLoading();
    pager->CloseLoading([&calls] { calls++; });
    Play(0.6);
    EXPECT_TRUE(pager->InLoading());
    Play(0.4);
    EXPECT_FALSE(pager->InLoading());
    EXPECT_EQ(calls, 1);
}

TEST_F(MainViewTest, OnlyRoomsInSightHaveARow) {
    AreaProgress().ResetData(2);
    Enter();
    pager->MoveToAreas();
    Play(0.7);
    const Ref<Scroll> scroll = pager->GetAreasView()->node->GetBelow<Scroll>();
    const Ref<Node> content = scroll->Content();
    EXPECT_FLOAT_EQ(content->Position().y, float((content->ChildCount() - 2 - 2) * 688 + 1032));
    EXPECT_TRUE(content->Find("2/Root/Progress")->IsActive());
    scroll->SetNormalizedPosition({0, 1});
    Play(0.1);
    EXPECT_FALSE(content->Find("1/Root"));
    EXPECT_TRUE(content->Find("GiftBagItem/Root")->IsActive());
    scroll->SetNormalizedPosition({0, 0});
    Play(0.1);
    EXPECT_TRUE(content->Find("1/Root/Completed")->IsActive());
    EXPECT_EQ(pager->node->GetAllBelow<AreasListItem>().size(), 4u);
}

TEST_F(MainViewTest, ThumbnailsAroundThePlayersRoomOutlastALevel) {
    auto& pictures = WebpAsyncLoader::Instance();
    AreaTaskCtrl::Instance().PrepareThumbnail3();
    Play(0.5);
    EXPECT_TRUE(pictures.IsReady(AreaTaskCtrl::GetEmptyThumbnail(3)));
    AreaProgress().ResetData(3);
    pictures.GetOrWaitLoad(AreaTaskCtrl::GetFullThumbnail(1));
    AreaTaskCtrl::Instance().ReleaseThumbnail();
    EXPECT_TRUE(pictures.IsReady(AreaTaskCtrl::GetEmptyThumbnail(3)));
    EXPECT_FALSE(pictures.IsReady(AreaTaskCtrl::GetFullThumbnail(1)));
}

TEST_F(MainViewTest, TheWardrobeLightsOneListButtonAtATime) {
    user.Level = 30;
    user.IsFinishRoleGuide = true;
    Enter();
    pager->MoveToClothesView();
    Play(0.7);
    const auto isLit = [this](char list) {
        return Page(std::string("RoleClothsView/IconBg/AttireButton") + list + "/GameObject")->IsOn();
    };
    const auto select = [this](const char* cell) {
        Page("RoleClothsView/" + std::string(cell))->Get<Toggle>()->SetOn(true);
    };
    EXPECT_TRUE(isLit('2'));
    select("ClothesList2/Viewport/Content/8");  // one of its two flagged outfits
    EXPECT_FALSE(isLit('2'));

    user.AddClothes(5);
    user.SetNewClothesIndex(5);
    EXPECT_TRUE(isLit('1'));
    EXPECT_TRUE(Page("RoleClothsView/ClothesList1/Viewport/Content/5/GameObject")->IsOn());
    select("ClothesList1/Viewport/Content/5");
    EXPECT_FALSE(isLit('1'));
    EXPECT_FALSE(Page("RoleClothsView/ClothesList1/Viewport/Content/5/GameObject")->IsOn());
    EXPECT_EQ(user.NewClothesIndex, 0);
    EXPECT_EQ(user.AlreadyShowRedClothesList, std::vector{8});
}

TEST_F(MainViewTest, ThePanelBehindOutfitsIsNoLongerThanTheirList) {
    Platform().safeTop = 90;
    user.Level = 30;
    Enter();
    pager->MoveToClothesView();
    Play(0.7);
    Page("RoleClothsView/IconBg/AttireButton2")->Get<Button>()->Click();
    const Ref<Node> list = Page("RoleClothsView/ClothesList2");
    EXPECT_FLOAT_EQ(list->Find("Ground")->GetSize().height, list->GetSize().height);
}

}  // namespace
