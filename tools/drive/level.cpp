// Commands that jump straight into a level, as if the player had reached it.
#include "board/board_hosts.h"
#include "board/game_type.h"
#include "core/event_bus.h"
#include "course.h"
#include "driver.h"
#include "engine/scene/world.h"
#include "foundation/cache.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "level/run/game_data_mgr.h"
#include "scenes/loading_mgr.h"
#include "ui/popups/ui_mgr.h"

namespace {

void OpenLevel(Arguments& arguments) {
    const int level = int(arguments.Number());
    const auto whyNoHome = [] {  // the scene has started
        const bool isThere = Cache.IsMainScene() || Cache.IsGameScene();
        return isThere && Cache.LastSceneName == World::SceneName() ? "" : "the home doesn't open";
    };
    if (const std::string reason = StepUntil(whyNoHome, 10); !reason.empty()) Fail("{}", reason);
    if (Cache.IsGameScene()) StepSeconds(2);  // lets the last shot's animations finish
    User().Level = level;
    std::vector<PropID> boosters;
    while (!arguments.IsEmpty()) boosters.push_back(PropID(int(arguments.Number())));
    const Random before = BoardRandom();
    if (!GameDataMgr::Instance().ReadyGame(level, boosters)) Fail("there is no level {}", level);
    LastCourse = {ConfigMgr::Instance().LevelConf(), before};
    LoadingMgr::LoadGame();
    const auto whyNoLevel = [before = World::Scene()] {
        return Cache.IsGameScene() && World::Scene() != before ? "" : "the level doesn't open";
    };
    if (const std::string reason = StepUntil(whyNoLevel, 10); !reason.empty()) Fail("{}", reason);
    StepFrame();
}

std::string WhyNotReady(Arguments&) {
    return GameTypeMgr::Instance().StateIsPlayGame() ? "" : "the player can't shoot";
}

// Forces a win or loss, whatever is still on the board.
void End(GameState state, EventDefine event) {
    if (GameTypeMgr::Instance().GameState() != GameState::Playing) Fail("no level is being played");
    if (state == GameState::GameVictory) Host().GameOver();
    GameTypeMgr::Instance().SetGameState(state);
    EnumEvent::Dispatch(event);
}

// A tap ends the show of a won level, once it has been seen for a moment.
void Skip(Arguments& arguments) {
    if (const std::string what = arguments.Word(); what != "victory") Fail("{} can't be skipped", what);
    if (GameTypeMgr::Instance().GameState() != GameState::GameVictory) Fail("no level has been won");
    StepSeconds(1);
    RunLine("tap 540 300");
    const auto whyNot = [] {
        const Ref<BaseView> popup = UIMgr::Instance ? UIMgr::Instance->GetTopView() : nullptr;
        return popup && !popup->IsFreeze() && popup->IsAllowBlankClick() ? "" : "the reward isn't shown";
    };
    if (const std::string reason = StepUntil(whyNot, 10); !reason.empty()) Fail("{}", reason);
}

const DriveCommand LevelCommands[] = {
    {"level", "NUMBER [BOOSTER...]", OpenLevel},
    {"win", "", [](Arguments&) { End(GameState::GameVictory, EventDefine::GameVictory); }},
    {"skip", "victory", Skip},
    {"lose", "", [](Arguments&) { End(GameState::GameFail, EventDefine::GameFail); }},
};
const DriveCondition Ready("ready", "", WhyNotReady);

}  // namespace
