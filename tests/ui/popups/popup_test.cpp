// Popups as a player meets them: opened one above the other, closed by button, by a press beside them, by the back key.
#include <fmt/core.h>

#include "assets/res_mgr.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "foundation/analytics/ta_events.h"
#include "foundation/cache.h"
#include "foundation/saves/runtime_data.h"
#include "scenes/key_code_script.h"
#include "support/asset_test.h"
#include "support/expect_log.h"
#include "support/touch_test.h"
#include "ui/event_system_helper.h"
#include "ui/input_block.h"
#include "ui/popups/ui_mgr.h"

namespace {

std::string Trace;

struct TestPopup : BaseView {
    bool kept = true, isFrozen = false, thawsItself = true;
    void OnShowCompleted() override {
        if (thawsItself) BaseView::OnShowCompleted();
        Trace += node->Name() + " shown ";
    }
    void OnBeforeRecycle() override { Trace += node->Name() + " gone "; }
    void FreezeOperation() override { isFrozen = true; }
    void RecoverOperation() override { isFrozen = false; }
    bool IsNeedConClude() const override { return kept; }
};
const Registered<TestPopup> TestPopupClass("TestPopup");

class Popups : public WithTouches<AssetTest> {
protected:
    Popups() {
        Trace.clear();
        Cache = {};
        for (const char* name : {"A", "B", "C"}) {
            WriteAsset(std::string("views/PopView/") + name + ".json",
                       R"({"size": [600, 600], "Image": {"color": "#ffffff"}, "TestPopup": {}, "children": [
                                  {"name": "Close", "at": [250, 250], "size": [96, 96], "Button": {}}]})");
        }
        WriteAsset("views/View/BlackMask.json", R"({"Image": {"color": "#00000000"}})");
        World::Resident()->Add<ResMgr>();
        World::Resident()->Add<KeyCodeScript>();
        const Ref<Node> canvas = Node::Make("PopCanvas", scene);
        canvas->SetTag("PopCanvas");
        canvas->SetSize({1080, 1920});
        scene->Add<EventSystem>();
        scene->Add<EventSystemHelper>();
        ui = scene->Add<UIMgr>();
        RunFrames(1);
    }
    static std::string Take() { return std::exchange(Trace, {}); }
    Ref<Node> Open(const char* name, PopType type = PopType::Normal, PopupStyle style = PopupStyle::Bounce) {
        return ui->PopView(name, type, style);
    }
    static float Darkness() {  // of all masks together
        float light = 1;
        for (const Ref<Node>& mask : World::FindTagged("PopCanvas")->Children()) {
            if (mask->IsOn()) light *= 1 - mask->Get<Image>()->fields.color.alpha;
        }
        return 1 - light;
    }
    static void PressBack() {
        SendInput({InputEvent::Back});
        RunFrames(1);
    }

    Ref<UIMgr> ui;
};

TEST_F(Popups, TheOneBelowIsHiddenAndComesBack) {
    const Ref<Node> a = Open("A");
    EXPECT_TRUE(a->IsActive());
    EXPECT_EQ(Take(), "");
    RunFrames(8);
    EXPECT_EQ(Take(), "A shown ");
    const Ref<Node> b = Open("B");
    RunFrames(8);
    EXPECT_EQ(Take(), "B shown ");
    EXPECT_FALSE(a->IsActive());
    Tap({250, 250});
    RunFrames(8);
    EXPECT_FALSE(b->IsActive());
    EXPECT_TRUE(a->IsActive());
    RunFrames(8);
    EXPECT_EQ(Take(), "B gone A shown ");
    EXPECT_EQ(Open("B"), b) << "closed popups are kept";
}

TEST_F(Popups, EveryStyleClosesInEveryWay) {
    for (int style = int(PopupStyle::None); style <= int(PopupStyle::MoveInRight); style++) {
        for (const char* way : {"button", "beside", "back", "during the show", "twice"}) {
            SCOPED_TRACE(fmt::format("style {}, closed by {}", style, way));
            Open("A", PopType::Normal, PopupStyle(style));
            const bool during = way == std::string("during the show");
            RunFrames(during ? 2 : 15);
            if (during) {
                ui->DestoryTopView(true);
            } else if (way == std::string("beside")) {
                Tap({-500, 0});
            } else if (way == std::string("back")) {
                PressBack();
            } else {
                Tap({250, 250});
                if (way == std::string("twice")) Tap({250, 250});
            }
            RunFrames(15);
            EXPECT_EQ(Trace.substr(std::min(Trace.size(), Trace.find("A gone"))), "A gone ");
            EXPECT_FALSE(ui->HasPopView());
            EXPECT_TRUE(EventSystemHelper::Instance->IsEventSystemEnable());
            Trace.clear();
        }
    }
}

TEST_F(Popups, AQuitButtonClosesItOnceItIsShown) {
    WriteAsset("views/PopView/D.json", R"({"size": [600, 600], "Image": {}, "CloseViewBehavior": {}, "children": [
        {"name": "Close", "at": [250, 250], "size": [96, 96], "Button": {}},
        {"name": "Quit", "size": [96, 96], "Button": {}}]})");
    Open("D", PopType::Normal, PopupStyle::BgFade);
    Tap({});
    RunFrames(15);
    EXPECT_TRUE(ui->HasPopView());
    Tap({});
    RunFrames(15);
    EXPECT_FALSE(ui->HasPopView());
}

TEST_F(Popups, AMissingOneChangesNothing) {
    const Ref<Node> a = Open("A");
    RunFrames(8);
    EXPECT_FALSE(Open("Nowhere"));
    EXPECT_TRUE(Logged("PopView no find ->Nowhere"));
    while (Logged("Nowhere")) {
    }
    RunFrames(8);
    EXPECT_TRUE(a->IsActive());
    EXPECT_EQ(World::FindTagged("PopCanvas")->ChildCount(), 1);
}

TEST_F(Popups, ReopeningOneThatIsGoingShowsItAnew) {
    Open("A");
    RunFrames(8);
    ui->DestoryTopView(true);
    RunFrames(2);
    const Ref<Node> a = Open("A");
    RunFrames(15);
    EXPECT_EQ(Take(), "A shown A gone A shown ");
    EXPECT_TRUE(a->IsActive());
    EXPECT_EQ(a->Scale(), (Point{1, 1}));
    EXPECT_EQ(a->Alpha(), 1);
}

TEST_F(Popups, AReplacementAnimatesInOnce) {
    for (const PopType type : {PopType::CloseParent, PopType::CloseAll}) {
        Open("A", PopType::None);
        RunFrames(8);
        const Ref<Node> b = Open("B", type);
        for (Take(); Trace.find("A gone") == Trace.npos; RunFrames(1)) {
        }
        EXPECT_GT(b->Scale().x, 0.8f) << "its animation restarted";
        ui->ClearAllViewStack();
    }
}

TEST_F(Popups, OneCoveredWhileItOpensComesBackWhole) {
    const Ref<Node> a = Open("A");
    RunFrames(2);
    ui->ChangeTopViewStyle(PopupStyle::MoveOutLeft);
    Open("B", PopType::HideParent, PopupStyle::MoveInRight);
    RunFrames(15);
    ui->ChangeTopViewStyle(PopupStyle::MoveOutRight);
    ui->DestoryTopView(true);
    RunFrames(15);
    EXPECT_TRUE(a->IsActive());
    EXPECT_EQ(a->Scale(), (Point{1, 1}));
    EXPECT_EQ(a->Alpha(), 1);
    EXPECT_NEAR(Darkness(), 0.82, 0.01);
}

TEST_F(Popups, OneThatSlidInBouncesOut) {
    const Ref<Node> a = Open("A");
    RunFrames(8);
    EXPECT_FALSE(a->Get<BaseView>()->SlideTo("Nowhere"));
    while (Logged("Nowhere")) {
    }
    const Ref<BaseView> b = a->Get<BaseView>()->SlideTo("B");
    RunFrames(5);
    EXPECT_LT(a->Position().x, 0);
    EXPECT_GT(b->node->Position().x, 0);
    RunFrames(12);
    EXPECT_FALSE(a->IsActive());
    Tap({250, 250});
    RunFrames(5);
    EXPECT_TRUE(b->node->IsActive()) << "it vanishes without an animation";
    EXPECT_LT(b->node->Scale().x, 1);
}

TEST_F(Popups, TheScreenStaysEvenlyDarkWhenOneFollowsAnother) {
    const auto expectDark = [&](const char* when) {
        for (int i = 0; i < 15; i++, RunFrames(1)) EXPECT_NEAR(Darkness(), 0.82, 0.01) << when << ", frame " << i;
    };
    for (const PopupStyle style : {PopupStyle::None, PopupStyle::Bounce, PopupStyle::BgFade, PopupStyle::Custom}) {
        for (const PopType type : {PopType::Normal, PopType::CloseParent, PopType::CloseAll, PopType::None}) {
            SCOPED_TRACE(fmt::format("style {}, type {}", int(style), int(type)));
            Open("A");
            RunFrames(8);
            ui->ChangeTopViewStyle(style);
            if (type == PopType::None) ui->DestoryTopView(true);  // the caller closes it first
            Open("B", type);
            expectDark("opening");
            if (type == PopType::Normal) {
                ui->ChangeTopViewStyle(style);
                ui->DestoryTopView(true);
                expectDark("coming back");
            }
            ui->DestoryTopView(true);
            RunFrames(8);
            EXPECT_EQ(Darkness(), 0);
        }
    }
}

TEST_F(Popups, OneMayReplaceItself) {
    for (const bool kept : {true, false}) {
        for (const bool isCovered : {true, false}) {
            SCOPED_TRACE(fmt::format("kept {}, covered {}", kept, isCovered));
            Open("A")->Get<TestPopup>()->kept = kept;
            RunFrames(8);
            if (isCovered) Open("B");
            RunFrames(8);
            const Ref<Node> a = Open("A", PopType::CloseAll);
            RunFrames(15);
            ASSERT_TRUE(a);
            EXPECT_TRUE(a->IsActive());
            EXPECT_EQ(Ref<Node>(ui->GetTopView()->node), a);
            ui->ClearAllViewStack();
        }
    }
}

TEST_F(Popups, ANameIsOnTheStackOnce) {
    for (const PopType type : {PopType::Normal, PopType::Overlay}) {
        for (const bool isCovered : {false, true}) {
            Open("A");
            if (isCovered) Open("B");
            RunFrames(8);
            Open("A", type);
            RunFrames(8);
            EXPECT_EQ(ui->ViewCount(), isCovered ? 2 : 1);
            for (int i = ui->ViewCount(); i > 0; i--) {
                PressBack();
                RunFrames(16);
            }
            EXPECT_EQ(World::FindTagged("PopCanvas")->ChildCount(), 0) << "a mask stays";
        }
    }
}

TEST_F(Popups, DestroyedOnesAreSkippedAndLoadedAnew) {
    const Ref<Node> a = Open("A");
    const Ref<Node> b = Open("B");
    Open("C");
    RunFrames(8);
    b->Parent()->Destroy();
    PressBack();
    RunFrames(16);
    EXPECT_TRUE(a->IsActive());
    EXPECT_TRUE(Open("B"));
}

TEST_F(Popups, ClosingAllRestoresTheHomeAndRunsPendingCallbacks) {
    ui->OnAllViewClosed = [] { Trace += "home "; };
    Runtime().ShopOpenScene = TAPayScene::MainLifeStore;
    const Ref<BaseView> a = Open("A")->Get<BaseView>();
    a->RegisterMainTaskCallBackEvent([] { Trace += "task "; });
    a->OnDidDismiss.Add([] { Trace += "dismissed "; });
    RunFrames(8);
    Open("B", PopType::Normal, PopupStyle::None);
    RunFrames(8);
    EXPECT_EQ(Take(), "A shown B shown ") << "it is only covered";
    ui->CloseAllPopView();
    RunFrames(1);
    EXPECT_EQ(Take(), "A gone B gone home task dismissed ");
    EXPECT_EQ(Runtime().ShopOpenScene, TAPayScene::MainCoinStore);
}

TEST_F(Popups, ACoveredOneUnfreezesWhenResumed) {
    for (const PopType type : {PopType::Normal, PopType::Overlay}) {
        const Ref<TestPopup> a = Open("A")->Get<TestPopup>();
        EXPECT_TRUE(a->isFrozen);
        RunFrames(8);
        EXPECT_FALSE(a->isFrozen);
        a->thawsItself = false;  // as one that waits for a clip that plays only once
        Open("B", type);
        RunFrames(8);
        for (int i = 0; i < 2; i++) {
            PressBack();
            RunFrames(16);
        }
        EXPECT_FALSE(ui->HasPopView());
        a->thawsItself = true;
    }
}

TEST_F(Popups, OneBelowTheTopClosesOnlyItself) {
    const Ref<BaseView> a = Open("A")->Get<BaseView>();
    RunFrames(8);
    const Ref<Node> b = Open("B", PopType::Overlay);
    a->OnCloseClicked();
    RunFrames(16);
    EXPECT_FALSE(a->node->IsActive());
    EXPECT_TRUE(b->IsActive());
    Open("A");
    Open("C");
    ui->DestoryParentView();
    EXPECT_EQ(ui->ViewCount(), 1);
    EXPECT_EQ(ui->GetTopView()->node->Name(), "C");
}

TEST_F(Popups, AScopedBlockEndsWithItsCoroutineOrByTheWatchdog) {
    const auto show = []() -> Routine {
        const InputBlock block = Block(Input::Touches);
        co_await Seconds(100);
    };
    RoutineHandle running = ui->Run(show());
    ui->TryStopTouchEnable(1000);
    ui->SetTouchEnable(true, 30);
    EXPECT_FALSE(EventSystem::TakesTouches());
    running.End();
    EXPECT_TRUE(EventSystem::TakesTouches());

    running = ui->Run(show());
    while (!EventSystem::TakesTouches()) RunFrames(1);
    EXPECT_TRUE(Logged("DelayResume TimeOut!!!!"));
    const InputBlock later = Block(Input::Touches);
    running.End();
    EXPECT_FALSE(EventSystem::TakesTouches()) << "the late one lifted another block";
}

TEST_F(Popups, RewardsKeepTheOneBelowAway) {
    const Ref<Node> a = Open("A");
    RunFrames(8);
    Open("B");
    RunFrames(8);
    ui->SavePopStack();
    ui->DestoryTopView(true);
    RunFrames(15);
    EXPECT_FALSE(a->IsActive());
    const Ref<Node> rewards = Open("B");
    RunFrames(15);
    Open("C");  // the shop over the rewards
    RunFrames(15);
    PressBack();
    RunFrames(15);
    EXPECT_TRUE(rewards->IsActive());
    PressBack();
    RunFrames(15);
    EXPECT_FALSE(a->IsActive());
    ui->ResumePopStack();
    EXPECT_TRUE(a->IsActive());
}

TEST_F(Popups, WhatBlocksOneKindOfInputLiftsNoOther) {
    InputBlock tutorial = Block(Input::BackKey), video = Block(Input::Buttons);
    EXPECT_TRUE(EventSystem::TakesTouches());
    Open("A");
    RunFrames(8);
    PressBack();
    EXPECT_TRUE(ui->HasPopView());
    Block(Input::Touches).Release();
    EXPECT_TRUE(IsBlocked(Input::BackKey));
    tutorial.Release();
    PressBack();
    RunFrames(16);
    EXPECT_TRUE(ui->HasPopView()) << "a video is shown";
    video.Release();
    PressBack();
    RunFrames(16);
    EXPECT_FALSE(ui->HasPopView());
}

TEST_F(Popups, TouchBlocksAreCountedAndEnd) {
    EventSystemHelper& events = *EventSystemHelper::Instance;
    ui->SetTouchEnable(false, 30);
    ui->SetTouchEnable(false, 5);
    ui->SetTouchEnable(true, 30);
    EXPECT_FALSE(events.IsEventSystemEnable());
    EXPECT_TRUE(IsBlocked(Input::BackKey));
    ui->SetTouchEnable(true, 30);
    EXPECT_TRUE(events.IsEventSystemEnable());
    ui->SetTouchEnable(true, 30);
    EXPECT_TRUE(Logged("ref error =-1"));
    ui->SetTouchEnable(false, 0.5f);  // a deadline of now
    while (!events.IsEventSystemEnable()) RunFrames(1);
    EXPECT_TRUE(Logged("DelayResume TimeOut!!!!"));
}

}  // namespace
