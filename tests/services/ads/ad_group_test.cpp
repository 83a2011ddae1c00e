// The waterfalls over the first network's wrapper, with a fake SDK that the test controls.
#include "services/ads/ad_group.h"

#include <thread>

#include "engine/scene/world.h"
#include "services/ads/ad_admob.h"
#include "support/player_test.h"

namespace {

// Queues the loads for the tests to finish and keeps the events of the ad shown last for them to
// raise.
struct ScriptedSdk final : AdmobSdk {
    struct Ad final : AdmobAd {
        Ad(ScriptedSdk& sdk, std::string unit) : sdk(sdk), unit(std::move(unit)) {}
        bool CanShow() const override { return sdk.refused != unit; }
        void Show(Events events) override {
            sdk.shown = unit;
            sdk.events = events;
        }
        // Collects the units in the order of destruction, which shows when an ad is given up.
        void Destroy() override { sdk.destroyed += unit + " "; }
        ScriptedSdk& sdk;
        std::string unit;
    };
    using Done = std::function<void(std::shared_ptr<AdmobAd>)>;

    void Init(AdUserANRRate, Listener) override {}
    void SetApplicationVolume(float value) override { volume = value; }
    void Load(AdKind, const std::string& unit, Done done) override { loads.push_back({unit, done}); }

    std::deque<std::pair<std::string, Done>> loads;
    std::string shown, destroyed, refused;
    AdmobAd::Events events;
    // Stays -1 until a volume has been set.
    float volume = -1;
};

template <AdKind Kind>
class Waterfall : public PlayerTest {
protected:
    Waterfall() {
        group.Add(network.AddUnit(Kind, "plain"));
        // The extra unit is added between the others, yet it must be loaded last: the flag counts,
        // not the place.
        if (Kind == AdKind::Video) group.Add(network.AddUnit(Kind, "extra", true));
        group.Add(network.AddUnit(Kind, "high"));
        const std::pair<AdListenerType, const char*> Heard[] = {{AdListenerType::VideoCacheFailed, "none "},
                                                                {AdListenerType::VideoShowFailed, "failed "},
                                                                {AdListenerType::VideoDidDismiss, "closed "},
                                                                {AdListenerType::InterstitialDidDismiss, "closed "}};
        // The words spell out the order of events in `heard`. An interstitial that fails to open
        // has no word here.
        for (const auto& [type, word] : Heard) callback.AddListener(type, [this, word = word] { heard += word; });
        callback.AddListenerVideoCompleted([this](AdRewardItem& paid) {
            ticket = paid;
            heard += "paid ";
        });
    }
    void PlayOn(double seconds) {
        for (double now = 0; now < seconds; now += 0.05) {
            clock->Advance(0.05);
            World::RunFrame(0.05);
        }
    }
    // Ends the oldest load, on another thread as an SDK does. Returns its unit.
    std::string FinishLoad(bool isLoaded) {
        if (sdk->loads.empty()) return "nothing";
        const auto load = sdk->loads.front();
        // Taken off the queue before the frames run, as they may start the next load. The thread
        // is joined first, so the result has arrived; PlayOn then lets the group take it up on the
        // test's own thread.
        sdk->loads.pop_front();
        std::thread(load.second, isLoaded ? std::make_shared<ScriptedSdk::Ad>(*sdk, load.first) : nullptr).join();
        PlayOn(0.2);
        return load.first;
    }
    // Leaves the regular units loaded; the extra one is not asked for while they succeed.
    void LoadAll() {
        group.Prepare();
        while (!sdk->loads.empty()) FinishLoad(true);
    }
    // Calls one event of the ad shown last, picked by a member pointer. Nothing may be heard
    // inside the call itself; the listeners run in the frames after it.
    void Raise(std::function<void()> AdmobAd::Events::*event) {
        const std::string before = heard;
        (sdk->events.*event)();
        EXPECT_EQ(heard, before) << "not inside the SDK's call";
        PlayOn(0.2);
    }

    // Owned by `network` below; this pointer only lets the tests reach it.
    ScriptedSdk* sdk = new ScriptedSdk;
    AdAdmob network{std::unique_ptr<AdmobSdk>(sdk)};
    AdCallback callback;
    AdGroup group{Kind, callback};
    std::string heard;
    AdRewardItem ticket;
};
using VideoGroup = Waterfall<AdKind::Video>;
using InterstitialGroup = Waterfall<AdKind::Interstitial>;
using Events = AdmobAd::Events;

TEST_F(VideoGroup, LoadsOneAfterTheOtherAndExtraOnesOnlyInNeed) {
    group.IsMute = true;
    group.Prepare();
    EXPECT_EQ(sdk->volume, 0);
    EXPECT_EQ(FinishLoad(true), "plain");
    EXPECT_EQ(FinishLoad(true), "high");
    EXPECT_EQ(FinishLoad(true), "nothing");

    group.IsMute = false;
    for (const char* unit : {"plain", "high"}) {
        ASSERT_TRUE(group.Show());
        EXPECT_EQ(sdk->shown, unit);
    }
    EXPECT_EQ(sdk->volume, 1);
    EXPECT_FALSE(group.Show());
    EXPECT_TRUE(sdk->loads.empty());
    group.Prepare();
    // Three failures with growing waits: about 1 s after the first and 15 s after the second. The
    // listener hears "none" only when the extra unit has failed as well.
    EXPECT_EQ(FinishLoad(false), "plain");
    EXPECT_EQ(FinishLoad(false), "nothing");  // it waits a second
    PlayOn(1.1);
    EXPECT_EQ(FinishLoad(false), "high");
    PlayOn(14);
    EXPECT_TRUE(sdk->loads.empty());
    PlayOn(1.1);
    EXPECT_EQ(heard, "");
    EXPECT_EQ(FinishLoad(false), "extra");
    EXPECT_EQ(heard, "none ");
    EXPECT_FALSE(group.IsLoading());
}

TEST_F(VideoGroup, PaysWhenAVideoWasWatchedAndClosed) {
    const struct {
        std::vector<std::function<void()> Events::*> order;
        const char* heard;
    } Cases[] = {{{&Events::rewarded, &Events::closed}, "paid closed "},
                 {{&Events::closed, &Events::rewarded}, "closed paid "},
                 {{&Events::rewarded, &Events::closed, &Events::rewarded}, "paid closed "},
                 {{&Events::closed}, "closed "},
                 {{&Events::openFailed}, "failed "}};
    for (const auto& [order, expected] : Cases) {
        LoadAll();
        heard.clear();
        ASSERT_TRUE(group.Show(7));
        for (const auto event : order) Raise(event);
        EXPECT_EQ(heard, expected);
    }
    EXPECT_TRUE(sdk->loads.empty()) << "a failed show asks for no load";
    // One for each closed video: four of the five cases close, and the ad that failed to open is
    // not destroyed yet.
    EXPECT_EQ(sdk->destroyed, "plain plain plain plain ");
    EXPECT_EQ(ticket.VideoID, "plain");
    EXPECT_EQ(std::any_cast<int>(ticket.UserObject), 7);
}

TEST_F(VideoGroup, ARewardMayArriveWhileTheSameUnitShowsItsNextVideo) {
    LoadAll();
    ASSERT_TRUE(group.Show(1));
    // Copied, because the next show overwrites the events in the SDK. The late reward must carry
    // the user object of its own show, 1 and not 2.
    const Events first = sdk->events;
    Raise(&Events::closed);
    LoadAll();
    ASSERT_TRUE(group.Show(2));
    ASSERT_EQ(sdk->shown, "plain");
    first.rewarded();
    PlayOn(0.2);
    EXPECT_EQ(std::any_cast<int>(ticket.UserObject), 1);
    Raise(&Events::rewarded);
    Raise(&Events::closed);
    EXPECT_EQ(std::any_cast<int>(ticket.UserObject), 2);
    EXPECT_EQ(heard, "closed paid paid closed ");
}

TEST_F(VideoGroup, AClosedVideoGoesToTheFrontOfTheQueue) {
    group.Prepare();
    FinishLoad(true);
    ASSERT_TRUE(group.Show());
    Raise(&Events::closed);
    // "high" was already loading when the video closed, so it ends first; "plain" follows without
    // another Prepare.
    EXPECT_EQ(FinishLoad(true), "high");
    EXPECT_EQ(FinishLoad(true), "plain");
}

TEST_F(VideoGroup, SkipsWhatTheSdkCannotShow) {
    LoadAll();
    // A refused ad is skipped but kept until a new load of its unit has succeeded.
    sdk->refused = "plain";
    ASSERT_TRUE(group.Show());
    EXPECT_EQ(sdk->shown, "high");
    LoadAll();
    EXPECT_EQ(sdk->destroyed, "plain ") << "replaced by the new one";
}

TEST_F(VideoGroup, DropsWhatIsTooOldAndPassesLoadsThatNeverEnd) {
    group.Prepare();
    FinishLoad(true);
    EXPECT_TRUE(group.IsReady());
    clock->Advance(3001);  // "high" has been loading all the time
    EXPECT_FALSE(group.IsReady());
    // Past its limit a load no longer counts as running, but its unit is not asked for again while
    // that load has not ended.
    EXPECT_FALSE(group.IsLoading());
    EXPECT_FALSE(group.Show());
    sdk->loads.clear();
    group.Prepare();
    EXPECT_EQ(FinishLoad(true), "extra");
    group.Prepare();
    EXPECT_EQ(sdk->destroyed, "plain ");
    EXPECT_EQ(FinishLoad(true), "plain");
    EXPECT_EQ(FinishLoad(true), "nothing") << "no second load beside the first";
}

TEST_F(VideoGroup, AnOverdueRetryStartsAtTheNextPrepare) {
    group.Prepare();
    FinishLoad(false);
    group.Prepare();
    EXPECT_TRUE(sdk->loads.empty());
    // The retry was due after 1 s, but no frame has run to start it, so Prepare has to.
    clock->Advance(3);  // without frames, as in the background
    group.Prepare();
    EXPECT_EQ(FinishLoad(true), "high");
}

// Unlike a video, an interstitial goes on to the next unit without a pause, and Show with nothing
// loaded starts the loading itself. After each use, failed or closed, the round begins again at
// "plain".
TEST_F(InterstitialGroup, RetriesAtOnceAndReloadsWhatWasUsed) {
    EXPECT_FALSE(group.Show());
    EXPECT_EQ(FinishLoad(false), "plain");
    EXPECT_EQ(FinishLoad(true), "high");
    for (const auto end : {&Events::openFailed, &Events::closed}) {
        ASSERT_TRUE(group.Show());
        Raise(end);
        EXPECT_EQ(FinishLoad(false), "plain");
        EXPECT_EQ(FinishLoad(true), "high");
    }
    EXPECT_EQ(heard, "closed ");
    EXPECT_EQ(sdk->destroyed, "high high ");
}

}  // namespace
