// Levels, played without the way there.
#include "board/game_type.h"
#include "driver.h"
#include "engine/scene/world.h"
#include "foundation/cache.h"
#include "foundation/config_mgr.h"
#include "scenes/loading_mgr.h"

namespace {

// Sets up the game model and state before it loads the game scene. Each wait gives up after 10
// seconds and fails with the reason that still holds.
void OpenLevel(Arguments& arguments) {
    const int level = int(arguments.Number());
    const auto whyNoHome = [] { return Cache.IsMainScene() || Cache.IsGameScene() ? "" : "the home doesn't open"; };
    if (const std::string reason = StepUntil(whyNoHome, 10); !reason.empty()) Fail("{}", reason);
    if (!ConfigMgr::Instance().LoadLevelReadyGame(level)) Fail("there is no level {}", level);
    GameTypeMgr::Instance().SetGameModel(*ConfigMgr::Instance().LevelConf());
    GameTypeMgr::Instance().SetGameState(GameState::Loading);
    LoadingMgr::LoadGame();
    // When a level is already open, the game scene check is true from the start. Comparing with
    // the scene from before the load makes the wait last until the new level has replaced it.
    const auto whyNoLevel = [before = World::Scene()] {
        return Cache.IsGameScene() && World::Scene() != before ? "" : "the level doesn't open";
    };
    if (const std::string reason = StepUntil(whyNoLevel, 10); !reason.empty()) Fail("{}", reason);
    StepFrame();
}

// An empty reason means that the condition is met.
std::string WhyNotReady(Arguments&) {
    return GameTypeMgr::Instance().StateIsPlayGame() ? "" : "the player can't shoot";
}

const DriveCommand Level("level", "NUMBER", OpenLevel);
const DriveCondition Ready("ready", "", WhyNotReady);

}  // namespace
