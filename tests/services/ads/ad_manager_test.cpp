/*
 * Runs the ad manager through whole sessions: choice of network, start, consent, loading, showing
 * and the events that listeners hear. Service options decide how videos and consent behave, remote
 * values set the configuration, and Calls hands out the log of what the networks were told since
 * it was last read. Restart begins a new session on the same saves, and PlayOn lets time pass.
 * Listeners write event numbers into `heard`, so one string shows both which events came and in
 * what order.
 */
#include "services/ads/ad_manager.h"

#include "core/platform_facts.h"
#include "core/time_util.h"
#include "engine/ui/button.h"
#include "foundation/remote_config/remote_keys.h"
#include "foundation/saves/app_info.h"
#include "foundation/saves/file_config.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "services/ads/ad_data.h"
#include "services/ads/ad_start.h"
#include "services/ads/ads_mgr.h"
#include "services/ads/ads_module.h"
#include "services/ads/ads_test.h"
#include "services/install.h"
#include "ui/main_task_controller.h"

namespace {

constexpr auto First = AdMediation::Admob, Second = AdMediation::IronSource;
using enum AdUserANRRate;
using namespace FirebaseConstant;

class Adverts : public AdsTest {
protected:
    static AdManager& ads() { return AdManager::Instance(); }
    void LoadVideo() {
        ads().PrepareVideo();
        PlayOn(4);
    }
    // Subscribes to the types up to ATTConsentDidObtain; a completed video has its own listener
    // and is written as "paid".
    void Listen() {  // writes the numbers of the events into `heard`
        for (int type = 0; type <= int(AdListenerType::ATTConsentDidObtain); type++) {
            ads().AddListener(AdListenerType(type), [this, type] { heard += fmt::format("{} ", type); });
        }
        ads().AddListenerVideoCompleted([this](AdRewardItem&) { heard += "paid "; });
    }
    // Hands over what was heard and empties it, so each check sees only the events since the one
    // before.
    std::string Heard() { return std::exchange(heard, ""); }
    // Gives the form time to open, clicks the button found by its node name and lets the answer
    // take effect.
    void AnswerForm(const char* button) {
        PlayOn(0.1);
        World::Resident()->FindBelow(button)->Get<Button>()->Click();
        PlayOn(0.2);
    }
    std::string heard;
};

TEST_F(Adverts, NetworksCoolDownAfterFreezingTheApp) {
    struct Saved {
        AdUserANRRate rate;
        double hoursAgo;
    };
    // Critical 10 hours ago rests the first network for the default 72 hours, so the second is
    // taken; with a cool time of 5 hours the rest is over and the rate is back to Unknow. A cool
    // time of 0 does not lift the rest: one hour after the freeze the second is still chosen. When
    // both rest, the first is returned with its Critical rate.
    const struct {
        int wanted;
        const char* consent;
        Saved first, second;
        AdMediation chosen;
        AdUserANRRate rate;
        int coolHours = 72;
    } Cases[] = {
        {1, "free", {}, {}, First, Unknow},
        {2, "free", {}, {}, Second, Unknow},
        {3, "free", {Suspected, 0}, {}, First, Suspected},
        {1, "free", {Critical, 10}, {Slow, 0}, Second, Slow},
        {1, "free", {Critical, 100}, {}, First, Unknow},
        {1, "free", {Critical, 10}, {}, First, Unknow, 5},
        {1, "free", {Critical, 1}, {}, Second, Unknow, 0},
        {2, "free", {}, {Critical, 10}, First, Unknow},
        {1, "free", {Critical, 10}, {Critical, 100}, Second, Unknow},
        {1, "free", {Critical, 10}, {Critical, 10}, First, Critical},
        {1, "unsupported", {}, {}, Second, Unknow},
        {1, "second-only", {}, {Slow, 0}, Second, Slow},
        {1, "second-only", {}, {Critical, 10}, Second, Critical},
    };
    for (const auto& test : Cases) {
        SCOPED_TRACE(&test - Cases);
        Restart();
        const auto time = [](Saved saved) { return VLDate::Timestamp() - saved.hoursAgo * 3600; };
        // The record is written straight into its file: keys 1 and 2 hold rate and time of the
        // first network, 3 and 4 those of the second. Init has to come after it.
        VLKeyedArchiver::ArchiveJsonToFile(PrintJson(Value::Map{{"1", int(test.first.rate)},
                                                                {"2", time(test.first)},
                                                                {"3", int(test.second.rate)},
                                                                {"4", time(test.second)}}),
                                           FileConfigNew::AdDataFile());
        SetRemoteValues(
            Value::Map{{kConfigKeyAdMediation, test.wanted}, {kConfigKeyAdANRUserCoolTime, test.coolHours}});
        SetServiceOption("ads.consent", test.consent);
        SetServiceOption("ads.video", "offline");  // so that no measurement overwrites the chosen rate
        ads().Init();
        PlayOn(1.5);
        EXPECT_EQ(ads().CurrentAdMediation(), test.chosen);
        EXPECT_EQ(ads().AdUserANRRate(), test.rate);
        // With the video service offline a real start does not succeed. A critical rate counts as
        // started without any call to the network, which the log below confirms.
        EXPECT_EQ(ads().IsInited(), test.rate == Critical);
        EXPECT_FALSE(ads().ShowVideo(true));
        const std::string start =
            test.chosen == First ? fmt::format("first init rate {};", int(test.rate)) : "second init";
        EXPECT_EQ(Calls().find(start) != std::string::npos, test.rate != Critical);
    }
}

TEST_F(Adverts, BlockTimesAreRated) {
    const std::pair<float, AdUserANRRate> Cases[] = {{0.8f, Normal},   {0.81f, Slow},      {1.99f, Slow},
                                                     {2.f, Suspected}, {5.09f, Suspected}, {5.1f, Critical}};
    for (const auto& [seconds, rate] : Cases) EXPECT_EQ(AdData::ConvertToANRRate(seconds), rate) << seconds;
}

TEST_F(Adverts, AfterACriticalFreezeOnlyTheFirstNetworkShowsWhatItHas) {
    for (const AdMediation network : {First, Second}) {  // the second is chosen because the first cools down
        Restart();
        SetServiceOption("ads.freeze", "1");
        LoadVideo();
        EXPECT_EQ(ads().CurrentAdMediation(), network);
        EXPECT_EQ(ads().AdUserANRRate(), Slow);
        // The interstitial's start now freezes for 6 s, which is critical. After that nothing more
        // is loaded, and only the first network may still show the video it had before.
        SetServiceOption("ads.freeze", "6");
        ads().PrepareInterstitial();
        PlayOn(2);
        EXPECT_TRUE(ads().IsAdDisabled());
        EXPECT_TRUE(ads().IsAdMobANR());
        EXPECT_EQ(ads().IsIronSourceANR(), network == Second);
        Calls();
        EXPECT_EQ(ads().ShowVideo(true), network == First);
        PlayOn(7);
        EXPECT_EQ(Calls().find("load"), std::string::npos);
    }
}

TEST_F(Adverts, TheFillChoosesTheUnits) {
    SetServiceOption("ads.video", "none");
    // With fill 0 the three units are tried in turn; with fill 1 the same unit is asked twice. The
    // 25 s below cover the waits between the loads.
    const char* Loads[] = {
        "first load video volume 0; first load video-high volume 0; first load video-extra volume 0; ",
        "first load video volume 0; first load video volume 0; "};
    for (const int fill : {0, 1}) {
        Restart();
        SetRemoteValue(kConfigKeyAdMediationFill, fill);
        ads().SetMute(true);
        ads().PrepareVideo();
        EXPECT_TRUE(ads().IsVideoLoading());
        PlayOn(25);
        EXPECT_EQ(Calls(), fmt::format("first init rate {}; {}", fill, Loads[fill]));
    }
}

TEST_F(Adverts, TheSecondNetworkIsStartedAgainAfterAFailure) {
    SetRemoteValues(Value::Map{{kConfigKeyAdMediation, 2}, {kConfigKeyAdAutoCacheDisabled, true}});
    SetServiceOption("ads.video", "offline");
    User().Level = 21;
    Listen();
    const auto ask = [this] {  // as each video button does
        AdsMgr::Instance().TryPrepareVideo();
        PlayOn(4);
    };
    ask();
    // A failed start leaves the manager neither started nor starting, so the next request starts
    // it anew.
    EXPECT_FALSE(ads().IsInited() || ads().IsIniting());
    EXPECT_EQ(Calls(), "second init paid true auto-cache false; ");
    SetServiceOption("ads.video", "watched");
    ask();
    EXPECT_FALSE(ads().IsInterstitialCached(true));  // not requested yet
    clock->Advance(4000);                            // the plugin handles expiry
    EXPECT_TRUE(ads().ShowVideo(true));
    PlayOn(7);
    // The 3 tells that a video is cached, here before the show and again after it.
    EXPECT_EQ(Heard(), "3 5 paid 6 3 ") << "each event once";
}

TEST_F(Adverts, TheSecondNetworkPassesEventsOnInThePluginsOrder) {
    SetRemoteValue(kConfigKeyAdMediation, 2);
    LoadVideo();
    Listen();
    SetServiceOption("ads.video", "");  // the page stays open
    EXPECT_TRUE(ads().ShowVideo(true));
    PlayOn(7);
    EXPECT_EQ(Heard(), "5 3 paid ") << "with the video that it has cached by itself";
}

TEST_F(Adverts, TheConsentFormStandsInForAVideo) {
    SetServiceOption("ads.consent", "broken");
    Listen();
    LoadVideo();
    EXPECT_EQ(Heard(), "0 3 8 ");
    // Without consent forms no video counts as cached. With them the form is offered as one even
    // though it is broken, and the show ends without "paid".
    ads().ForceAllAdsIncludeConsent(false);
    EXPECT_FALSE(ads().IsVideoCached(false) || ads().ShowVideo(false));
    EXPECT_TRUE(ads().IsVideoCached(true) && ads().ShowVideo(true));
    PlayOn(0.3);
    EXPECT_EQ(Heard(), "5 7 ");

    SetServiceOption("ads.consent", "ask");
    AdRewardItem ticket;
    ads().AddListenerVideoCompleted([&](AdRewardItem& paid) { ticket = paid; });
    EXPECT_TRUE(ads().ShowVideo(true, 7));
    // A refusal pays like a watched video, with the user object of the call. The answer goes to
    // the adapters and the second network before the first network is started.
    AnswerForm("No");
    EXPECT_EQ(Heard(), "5 paid 6 9 ");
    EXPECT_EQ(std::any_cast<int>(ticket.UserObject), 7);
    EXPECT_EQ(Calls(), "adapter gdpr.consent false; adapter consent false; second consent false; first init rate 0; ");
    PlayOn(0.7);
    EXPECT_EQ(Heard(), "10 ") << "held back until the network has started";
    EXPECT_EQ(Calls(), "adapter string no; first load video volume 1; ");

    // Once ads run, a changed answer is passed on to the networks without a second start.
    PlayOn(3);
    Calls();
    ads().ShowUMPConsentOptionsAlert();
    AnswerForm("Yes");
    EXPECT_EQ(Calls(), "adapter gdpr.consent true; adapter consent true; second consent true; adapter string yes; ");
}

TEST_F(Adverts, TheConsentFormStandsInForAnInterstitial) {
    SetServiceOption("ads.consent", "ask");
    EXPECT_FALSE(ads().ShowInterstitial(true));  // this starts ads
    PlayOn(2);
    // Listens only after the start, so that its events do not mix in.
    Listen();
    EXPECT_TRUE(ads().ShowInterstitial(true));
    AnswerForm("Yes");
    EXPECT_EQ(Heard(), "1 2 9 ");
}

TEST_F(Adverts, TheConsentFormAloneRaisesNoAdEvent) {
    SetServiceOption("ads.consent", "ask");
    ads().Init();
    PlayOn(2);
    Listen();
    ads().ShowUMPConsentAlert();
    AnswerForm("Yes");
    EXPECT_EQ(Heard(), "9 ");
}

TEST_F(Adverts, DisabledConsentOffersNoFormAndCountsAsGiven) {
    SetServiceOption("ads.consent", "ask");
    EXPECT_FALSE(ads().IsUMPConsentOptionsRequired()) << "before the start";
    SetRemoteValue(kConfigKeyAdConsentDisable, true);
    ads().Init();
    // Consent is passed on as true before the network starts, without a form.
    EXPECT_EQ(Calls(), "adapter gdpr.consent true; adapter consent true; second consent true; first init rate 0; ");
    PlayOn(2);
    EXPECT_TRUE(ads().IsUMPConsentCompleted());
    EXPECT_FALSE(ads().IsUMPConsentOptionsRequired());
    ads().ShowUMPConsentOptionsAlert();
    EXPECT_FALSE(World::Resident()->FindBelow("Yes"));
}

TEST_F(Adverts, ConsentIsAskedForAgainWhereItWasRefused) {
    SetServiceOption("ads.consent", "ask");
    StoredSettings().Set("ads.consent", 2);
    const MainTaskBase task = MainTaskFactory::Create(EMainTaskType::AdConsent);
    EXPECT_FALSE(task.IsEnable());
    LoadVideo();
    EXPECT_TRUE(ads().IsVideoCached(true));
    EXPECT_TRUE(task.IsEnable());
    // A counted popup holds the task back; four days (345600 s) later it is enabled again.
    AppRecord().AddAutoPopupUMPConsentTimes();
    EXPECT_FALSE(task.IsEnable());
    clock->Advance(4 * 86400);
    EXPECT_TRUE(task.IsEnable());
}

TEST_F(Adverts, OldPlayersGetThemAtStartUp) {
    Restart();
    SetRemoteValues({});
    InitAdsForOldPlayers();
    EXPECT_FALSE(ads().IsIniting());
    // The same call started nothing above; with an AdsAppCode of 0 it starts ads and loads a
    // video, but no interstitial.
    Setting().AdsAppCode = 0;
    Setting().MusicOnOff(false);
    InitAdsForOldPlayers();
    EXPECT_TRUE(Ads().IsShownAds);
    EXPECT_TRUE(ads().IsVideoLoading());
    EXPECT_FALSE(ads().IsInterstitialLoading());
    EXPECT_TRUE(ads().IsMute());
    Setting().MusicOnOff(true);
    EXPECT_FALSE(ads().IsMute());
}

TEST_F(Adverts, TheWeakestDevicesLoadNoneInTheirFirstMinute) {
    // The platform's facts would stay changed after the test, so the old value is kept and put
    // back at the end.
    const int memory = std::exchange(Platform().memory, 512);
    // Remote values are there from the start, so it is the memory that holds ads back for the
    // first minute.
    SetRemoteValues({});
    Ads().SetAdsShown();
    InitAds();
    PrepareAds();
    EXPECT_FALSE(ads().IsIniting());
    PlayOn(61);
    PrepareAds();
    PlayOn(4);
    EXPECT_TRUE(ads().IsVideoCached(true));
    Platform().memory = memory;
}

TEST_F(Adverts, TheHomeWaitsHalfAMinuteForRemoteValues) {
    // No remote values are set here, so PrepareAds waits: nothing is loading at 29 s, a video is
    // cached at 35 s.
    Ads().SetAdsShown();
    PrepareAds();
    PlayOn(29);
    EXPECT_FALSE(ads().IsVideoLoading());
    PlayOn(6);
    EXPECT_TRUE(ads().IsVideoCached(true));
}

}  // namespace
