// Scene transitions behind the curtain.
#include "assets/particle_pools.h"
#include "assets/res_mgr.h"
#include "core/singleton.h"
#include "engine/io/thread_pool.h"
#include "engine/time/clocks.h"
#include "foundation/app_life_cycle.h"
#include "scenes/loading_mgr.h"
#include "support/baked_assets.h"
#include "support/player_test.h"
#include "support/scene_test.h"

namespace {

bool IsLevelLoaded = true;
int LevelsLoaded = 0;
std::string Phases;

// A loading step that stays pending while IsLevelLoaded is false, so a test can hold the game
// behind the curtain as long as it likes.
Routine LoadLevel() {
    co_await Until([] { return IsLevelLoaded; });
    LevelsLoaded++;
}

class Scenes : public PlayerTest {
protected:
    Scenes() {
        using AppLifeCycle::Steps;
        AppLifeCycle::LoadSteps(SceneType::Game).push_back(LoadLevel);
        // Two steps share this phase, which shows that they run in the order of registration.
        Steps(AppPhase::ReadyLeaveHomepage).push_back([] { Phases += "leaving home, "; });
        Steps(AppPhase::ReadyLeaveHomepage).push_back([] { Phases += "home left, "; });
        Steps(AppPhase::EnterGame).push_back([] { Phases += "level, "; });
        Steps(AppPhase::ReadyLeaveGame).push_back([] { Phases += "level left, "; });
        Steps(AppPhase::EnterHomepage).push_back([] { Phases += "home, "; });
        SetBackgroundLockstep(true);
        // These globals outlive a test. They are cleared before the home is activated, whose phase
        // is the first entry that the test reads.
        Phases.clear();
        LevelsLoaded = 0;
        const Ref<Node> root = Node::Make("Root", World::Resident());
        root->Add<ResMgr>();
        root->Add<ParticlePools>();
        SceneLoading("Main").Activate();
        Run(0.1);
    }
    ~Scenes() override {
        World::Reset();
        SetBackgroundLockstep(false);
    }
    // Moves the clock and the world in equal steps of 0.05 s, so that waits on either see the same
    // time.
    void Run(double seconds) {
        for (; seconds > 0; seconds -= 0.05) {
            clock->Advance(0.05);
            World::RunFrame(0.05);
        }
    }

    const BakedAssets assets;
};

TEST_F(Scenes, ALevelOpensWhenAllOfItIsLoaded) {
    EXPECT_EQ(std::exchange(Phases, {}), "home, ");
    IsLevelLoaded = false;
    LoadingMgr::LoadGame();
    Run(0.2);
    EXPECT_EQ(Phases, "") << "the home is seen until the curtain has fallen";
    // Has no effect, since a transition is already running: the level still follows.
    LoadingMgr::LoadMain();  // a second tap
    Run(3);
    EXPECT_EQ(std::exchange(Phases, {}), "leaving home, home left, ");
    LoadingMgr::LoadMain();
    EXPECT_EQ(World::SceneName(), "Loading");
    IsLevelLoaded = true;
    Run(1);
    EXPECT_EQ(World::SceneName(), "Game");
    EXPECT_EQ(std::exchange(Phases, {}), "level, ");

    // From a level to a level: the old one is left and the loading scene is shown for at least
    // half a second, even though nothing holds the level back now.
    LoadingMgr::LoadGame();
    Run(0.7);
    EXPECT_EQ(World::SceneName(), "Loading") << "shorter than half a second it would only flash";
    Run(1);
    EXPECT_EQ(World::SceneName(), "Game");
    EXPECT_EQ(LevelsLoaded, 2) << "each level is loaded anew";
    EXPECT_EQ(std::exchange(Phases, {}), "level left, level, ");
}

}  // namespace
