/*
 * Checks in which order an ad group asks a network for its units, when it tries again and which
 * events it passes on. A fake network records the loads and the last show; a test answers a load
 * with Answer or calls the functions of the show itself. Time moves when PlayOn advances the clock
 * and the frames together, and the callbacks append words to `heard`, whose order the tests
 * compare.
 */
#include "services/ad_group.h"

#include "engine/scene/world.h"
#include "support/player_test.h"

namespace {

// Remembers what it is asked for; the test answers.
class ScriptedNetwork final : public AdNetwork {
public:
    void Start(Delegate<void(bool, float)>) override {}
    void Load(AdKind, const std::string& unit, Delegate<void(bool)> done) override { loads.push_back({unit, done}); }
    void Show(AdKind, const std::string& unit, bool, const AdShow& what) override {
        shown = unit;
        show = what;
    }
    void SetConsent(bool) override {}

    std::string Answer(bool isGood) {  // the oldest load
        if (loads.empty()) return "nothing";
        const auto [unit, done] = loads.front();
        // Taken out before the answer, because `done` may ask for the next load and so append to
        // `loads`.
        loads.erase(loads.begin());
        done(isGood);
        return unit;
    }
    std::vector<std::pair<std::string, Delegate<void(bool)>>> loads;
    std::string shown;
    AdShow show;
};

class VideoGroup : public PlayerTest {
protected:
    VideoGroup() {
        group.Add("plain");
        group.Add("high");
        // The flag marks an extra unit, which is loaded when the others have left nothing to show.
        group.Add("extra", true);
        const std::pair<AdListenerType, const char*> Heard[] = {{AdListenerType::VideoCacheFailed, "none"},
                                                                {AdListenerType::VideoCompleted, "paid"},
                                                                {AdListenerType::VideoDidDismiss, "closed"}};
        for (const auto& [type, word] : Heard) {
            callback[size_t(type)].Add([this, word = std::string(word)] { heard += word + " "; });
        }
    }
    void PlayOn(double seconds) {
        for (double now = 0; now < seconds; now += 0.05) {
            clock->Advance(0.05);
            World::RunFrame(0.05);
        }
    }
    ScriptedNetwork network;
    AdCallback callback;
    AdGroup group{AdKind::Video, network, callback};
    std::string heard;
};

TEST_F(VideoGroup, LoadsOneAfterTheOtherAndExtraOnesOnlyInNeed) {
    group.Prepare();
    EXPECT_EQ(network.Answer(true), "plain");
    EXPECT_EQ(network.Answer(true), "high");
    EXPECT_EQ(network.Answer(true), "nothing");

    ASSERT_TRUE(group.Show());
    EXPECT_EQ(network.shown, "plain");
    ASSERT_TRUE(group.Show());
    EXPECT_EQ(network.shown, "high");
    EXPECT_FALSE(group.Show());
    group.Prepare();
    EXPECT_EQ(network.Answer(false), "plain");
    EXPECT_EQ(network.Answer(false), "nothing");  // it waits a second
    PlayOn(1.1);
    EXPECT_EQ(network.Answer(false), "high");
    // The second failure is followed by a longer wait: nothing after 14 s, the next load after
    // 15.1 s. The word "none" is heard once the last unit has failed too.
    PlayOn(14);
    EXPECT_TRUE(network.loads.empty());
    PlayOn(1.1);
    EXPECT_EQ(heard, "");
    EXPECT_EQ(network.Answer(false), "extra");
    EXPECT_EQ(heard, "none ");
    EXPECT_FALSE(group.IsLoading());
}

TEST_F(VideoGroup, PaysWhenAVideoWasWatchedAndClosed) {
    // Reward and closing may come in either order. A second reward for the same show pays nothing,
    // and neither does closing alone.
    const struct {
        std::vector<Action AdShow::*> order;
        const char* heard;
    } Cases[] = {{{&AdShow::rewarded, &AdShow::closed}, "paid closed "},
                 {{&AdShow::closed, &AdShow::rewarded}, "closed paid "},
                 {{&AdShow::rewarded, &AdShow::closed, &AdShow::rewarded}, "paid closed "},
                 {{&AdShow::closed}, "closed "}};
    group.Prepare();
    for (const auto& [order, expected] : Cases) {
        heard.clear();
        while (!network.loads.empty()) network.Answer(true);
        ASSERT_TRUE(group.Show());
        const AdShow show = network.show;
        for (const auto part : order) (show.*part)();
        EXPECT_EQ(heard, expected);
    }
}

TEST_F(VideoGroup, ForgetsWhatIsTooOldAndLoadsThatNeverEnd) {
    group.Prepare();
    network.Answer(true);
    EXPECT_TRUE(group.IsReady());
    // After 3001 s the loaded "plain" no longer counts and the pending load of "high" no longer
    // blocks others, so the next Prepare turns to the extra unit first.
    clock->Advance(3001);  // "high" has been loading all the time
    EXPECT_FALSE(group.IsReady());
    EXPECT_FALSE(group.Show());
    network.loads.clear();
    group.Prepare();
    EXPECT_EQ(network.Answer(true), "extra");
    group.Prepare();
    EXPECT_EQ(network.Answer(true), "plain");
    EXPECT_EQ(network.Answer(true), "high");
}

}  // namespace
