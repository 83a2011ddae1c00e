#include "services/ads/watch_ads_btn.h"

#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/platform/application.h"
#include "engine/text/text.h"
#include "foundation/saves/user_module.h"
#include "services/ads/ad_manager.h"
#include "services/ads/ads_module.h"
#include "services/ads/ads_test.h"
#include "ui/input_block.h"

namespace {

struct Gift : WatchAdsBtn {
    explicit Gift(FreeVideo kind = FreeVideo::Lives) : WatchAdsBtn(kind) {}
    void OnWatchCompleted() override {
        CountVideo(TAVideoAdScene::FreeLife);
        WatchAdsBtn::OnWatchCompleted();
    }
    void OnWatchCancel() override {
        canceled++;
        WatchAdsBtn::OnWatchCancel();
    }
    int canceled = 0;
};

struct Pull final : Gift {
    Pull() : Gift(FreeVideo::Gacha) {}
};

class VideoButton : public AdsTest {
protected:
    VideoButton() {
        World::Resident()->Add<SecClock>();
        SetRemoteValues({});
        User().Level = 21;
        button = Assets::Make("ui/ButtonVideo", World::Scene())->Add<Gift>();
        PlayOn(4);
    }
    void Watch(const char* outcome) {
        SetServiceOption("ads.video", outcome);
        button->node->Find("WatchBtn")->Get<Button>()->Click();
        PlayOn(0.5);
    }
    bool Shows(const char* part) const { return button->node->Find(part)->IsActive(); }
    static int Watched() { return Ads().FreeLivesNum; }

    Ref<Gift> button;
};

TEST_F(VideoButton, PaysOnceForAVideoThatWasWatched) {
    ASSERT_TRUE(Shows("WatchBtn"));
    Watch("watched");
    EXPECT_TRUE(IsBlocked(Input::Buttons));
    EXPECT_EQ(GameTime().scale, 0);  // the game is paused behind it
    EXPECT_EQ(Watched(), 0);
    PlayOn(6);
    EXPECT_EQ(Watched(), 1);
    EXPECT_EQ(button->canceled, 0);
    EXPECT_FALSE(IsBlocked(Input::Buttons));
    EXPECT_EQ(GameTime().scale, 1);
    EXPECT_TRUE(Shows("WatchBtn"));
}

TEST_F(VideoButton, PaysARewardThatComesAfterTheClose) {
    Watch("late");
    PlayOn(6);
    EXPECT_EQ(button->canceled, 1);
    EXPECT_EQ(Watched(), 1);
}

TEST_F(VideoButton, WaitsForTheRewardOfTheLastVideo) {
    SetServiceOption("ads.late", "3");
    Watch("late");
    PlayOn(6);
    EXPECT_TRUE(Shows("WatchBtn-Ash/Waiting"));
    PlayOn(2.5);
    EXPECT_EQ(Watched(), 1);
    EXPECT_TRUE(Shows("WatchBtn"));
    Watch("dismissed");
    PlayOn(5);
    EXPECT_TRUE(Shows("WatchBtn-Ash/Waiting"));
    PlayOn(2);
    EXPECT_TRUE(Shows("WatchBtn")) << "none is expected any more";
    SetServiceOption("ads.late", "");
}

TEST_F(VideoButton, EachVideoPaysTheButtonThatStartedIt) {
    const Ref<Pull> pull = Assets::Make("ui/ButtonVideo", World::Scene())->Add<Pull>();
    SetServiceOption("ads.late", "8");
    for (const int network : {1, 2}) {
        Restart();
        SetRemoteValues(Value::Map{{"ad_mediation", network}});
        User().Level = 21;
        Ads().ResetData();
        AdsMgr::Instance().TryPrepareVideo();
        PlayOn(4);
        Watch("late");
        PlayOn(10.5);
        pull->node->Find("WatchBtn")->Get<Button>()->Click();
        PlayOn(4);
        EXPECT_EQ(Watched() + Ads().GachaAdsNum, 1) << "the first reward arrives during the second video";
        PlayOn(10);
        EXPECT_EQ(Watched(), 1);
        EXPECT_EQ(Ads().GachaAdsNum, 1);
    }
    SetServiceOption("ads.late", "");
}

TEST_F(VideoButton, DoesNotPayATicketTwice) {
    AdRewardItem paid;
    AdManager::Instance().AddListenerVideoCompleted([&](AdRewardItem& ticket) { paid = ticket; });
    Watch("watched");
    PlayOn(6);
    AdManager::Instance().VideoCompleted(paid);
    EXPECT_EQ(Watched(), 1);
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"[E]: ad reward lost!!!"});
}

TEST_F(VideoButton, AsksForVideosOnly) {
    User().Level = 200;
    button->node->SetOn(false);
    button->node->SetOn(true);
    EXPECT_FALSE(AdManager::Instance().IsInterstitialLoading());
}

TEST_F(VideoButton, GivesNothingForOneThatWasnt) {
    Watch("dismissed");
    PlayOn(6);
    EXPECT_EQ(button->canceled, 1);
    Watch("failed");
    EXPECT_EQ(button->canceled, 2);
    EXPECT_EQ(Watched(), 0);
    EXPECT_FALSE(IsBlocked(Input::Buttons));
    PlayOn(4);
    Watch("watched");  // there are new ones, and the button still works
    PlayOn(6);
    EXPECT_EQ(Watched(), 1);
}

TEST_F(VideoButton, WaitsUntilThereIsAVideo) {
    SetServiceOption("ads.video", "none");
    for (int i = 0; i < 3; i++) {  // what is loaded can still be watched
        button->node->Find("WatchBtn")->Get<Button>()->Click();
        PlayOn(7);
        if (!Shows("WatchBtn")) break;
    }
    EXPECT_TRUE(Shows("WatchBtn-Ash/Waiting"));
    SetServiceOption("ads.video", "watched");
    PlayOn(34);
    EXPECT_TRUE(Shows("WatchBtn"));
}

TEST_F(VideoButton, CountsDownToTheNextDay) {
    auto& record = Ads();
    record.FreeLivesNum = record.Limit(FreeVideo::Lives);
    button->OnResetStatus();
    EXPECT_TRUE(Shows("WatchBtn-Ash/CoolDown"));
    EXPECT_FALSE(Shows("WatchBtn-Ash/Waiting"));
    const auto text = button->node->Find("WatchBtn-Ash/CoolDown")->Get<Text>()->Words();
    EXPECT_EQ(text.substr(0, 5), "23:59");
    clock->Advance(86400);
    PlayOn(4);
    EXPECT_TRUE(Shows("WatchBtn"));
}

TEST_F(VideoButton, CountsDownTheIntervalThatOutlastsMidnight) {
    button->node->Destroy();
    auto& record = Ads();
    clock->Advance(double(record.NextTime - TimeUtil::Now() - 10));
    record.GachaAdsNum = record.Limit(FreeVideo::Gacha) - 1;
    record.Count(FreeVideo::Gacha);
    const Ref<Node> node = Assets::Make("ui/ButtonVideo", World::Scene()), face = node->Find("WatchBtn-Ash");
    face->Find("CoolDown")->Copy(face)->SetName("Interval");
    button = node->Add<Pull>();
    PlayOn(2);
    EXPECT_TRUE(Shows("WatchBtn-Ash/CoolDown"));
    PlayOn(10);
    EXPECT_FALSE(Shows("WatchBtn-Ash/CoolDown"));
    EXPECT_TRUE(Shows("WatchBtn-Ash/Interval"));
    clock->Advance(300);
    PlayOn(2);
    EXPECT_TRUE(Shows("WatchBtn"));
}

}  // namespace
