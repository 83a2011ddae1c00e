#include "home/pages/home_view.h"

#include "engine/ui/button.h"
#include "foundation/saves/user_module.h"
#include "home/home_test.h"
#include "home/pages/bottom_switch.h"
#include "home/pages/main_view.h"
#include "home/room/area_module.h"
#include "inventory/prop_module.h"
#include "ui/input_block.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"

namespace {

class HomeViewTest : public HomeTest {
protected:
    void Enter() {
        World::Scene()->Add<UIMgr>();
        pager = Assets::Make("View/MainView", World::Scene());
        Play(0.1);
        home = HomeView::Instance;
    }
    Ref<Node> Find(const char* path) const { return home->node->Find(path); }
    std::string TextOf(const char* path) const { return Find(path)->Get<Text>()->Words(); }

    Ref<Node> pager;
    Ref<HomeView> home;
};

TEST_F(HomeViewTest, TheUiSlidesOutAndBackIn) {
    Enter();
    const std::vector<Ref<Node>> parts = {Find("TopNode"), Find("BottomNode"), Find("TopLeftNode"),
                                          Find("TopRightNode"), pager->Find("BottomPanel")};
    std::vector<Point> rest;
    for (const Ref<Node>& part : parts) rest.push_back(part->Position());
    std::string trace;
    const auto record = [&](const char* word) { return Action([&trace, word] { trace += word; }); };
    home->OnMoveInCompleted.Add(record("completed "));
    home->OnMoveInCallBack = record("once ");

    home->UIMoveIn(record("no "));
    home->UIMoveOut(record("popup "));
    home->UIMoveOut(record("no "));
    Play(0.15);
    EXPECT_EQ(trace, "");
    EXPECT_TRUE(IsBlocked(Input::Buttons));
    EXPECT_TRUE(home->IsBusy());
    EXPECT_TRUE(MainView::Instance->IsStopDrag());
    Play(0.15);
    EXPECT_EQ(trace, "popup ");
    EXPECT_FALSE(IsBlocked(Input::Buttons));
    Play(0.4);
    for (const Ref<Node>& part : parts) EXPECT_FALSE(part->IsOn());
    EXPECT_TRUE(home->IsUIOut());

    home->isPlayBuildCompleted = true;
    home->UIMoveIn(record("no "));
    home->isPlayBuildCompleted = false;
    home->UIMoveIn(record("back "));
    home->UIMoveIn(record("no "));
    EXPECT_FALSE(MainView::Instance->IsStopDrag());
    Play(0.7);
    EXPECT_EQ(trace, "popup back completed once ");
    for (size_t i = 0; i < parts.size(); i++) EXPECT_EQ(parts[i]->Position(), rest[i]);
    EXPECT_FALSE(home->IsBusy());

    home->UIMoveOut(record("no "));  // cut short: nothing stays frozen
    Play(0.1);
    home->UIMoveIn();
    Play(0.7);
    EXPECT_FALSE(IsBlocked(Input::Buttons));
    EXPECT_EQ(trace, "popup back completed once completed ");
    for (size_t i = 0; i < parts.size(); i++) EXPECT_EQ(parts[i]->Position(), rest[i]);
}

struct FirstFrame final : Component {
    void OnFrame() override {
        if (!HomeView::Instance || MainTaskController::Instance) return;
        isSeen = true;
        wasIdle |= HomeView::Instance->IsIdle();
    }
    bool isSeen = false, wasIdle = false;
};

TEST_F(HomeViewTest, NothingMayOpenByItselfBeforeTheHomeTasksAreQueued) {
    const Ref<FirstFrame> first = World::Scene()->Add<FirstFrame>();
    World::Scene()->Add<UIMgr>()->fields.isMainView = true;
    Play(0.1);
    EXPECT_TRUE(first->isSeen);
    EXPECT_FALSE(first->wasIdle);
}

TEST_F(HomeViewTest, IconsReturnBelowACollectBarThatAppearedMeanwhile) {
    Enter();
    home->UIMoveOut({});
    Play(0.7);
    home->HideCollectProgress(false);
    home->UIMoveIn();
    Play(0.7);
    EXPECT_EQ(Find("TopLeftNode")->At(), (Point{30, -363}));
    EXPECT_EQ(Find("TopRightNode")->At(), (Point{-30, -363}));
}

TEST_F(HomeViewTest, ButtonsShowTheLevelAndAffordableTasks) {
    auto& user = User();
    auto& area = AreaProgress();
    user.Level = 1000;
    Enter();
    EXPECT_EQ(TextOf("BottomNode/LevelBtn/LevelText"), "1000");
    EXPECT_EQ(Find("BottomNode/LevelBtn/LevelText")->Get<Text>()->fields.size, 70);

    const char* badge = "BottomNode/TasksBtn/GameObject/RedPoint";
    const char* number = "BottomNode/TasksBtn/GameObject/RedPoint/Num";
    EXPECT_FALSE(Find(badge)->IsOn());
    const Ref<Animator> swelling = Find("BottomNode/TasksBtn")->Get<Animator>();
    EXPECT_FALSE(swelling->IsPlaying());
    area.CurTaskIds = {2, 3};  // one star, and two
    Inventory().Add(PropID::Star, 1, true);
    EXPECT_EQ(TextOf(number), "1");
    Inventory().Add(PropID::Star, 1, true);
    EXPECT_EQ(TextOf(number), "2");
    Inventory().Sub(PropID::Star, 2);
    EXPECT_FALSE(Find(badge)->IsOn());
    for (int task = 1; task <= 6; task++) area.FinishTask(task);
    Inventory().Add(PropID::Star, 1, true);
    EXPECT_EQ(TextOf(number), "!");
    EXPECT_TRUE(Find("BottomNode/TasksBtn/DesignButton")->IsOn());
    EXPECT_TRUE(swelling->IsPlaying());
}

}  // namespace
