// Commands for a level that is being played.
#include <cmath>
#include <iostream>

#include "devtools/aim.h"
#include "driver.h"
#include "engine/platform/input.h"
#include "engine/scene/camera.h"
#include "level/headless_game.h"

namespace {

constexpr float LaunchY = -4.3f, AimLength = 5;  // the finger's place, seen from the launcher
constexpr double RoundSeconds = 30;

void NeedPlay() {
    if (GameTypeMgr::Instance().GameState() != GameState::Playing) Fail("no level is being played");
}

std::string WhyBusy() {
    const GameTypeMgr& game = GameTypeMgr::Instance();
    const bool waits = game.GameState() == GameState::Playing && !game.StateIsPlayGame();
    return waits ? "the round hasn't ended" : "";
}

void PrintBoard(Arguments&) {
    std::cout << HeadlessGame::Text();
}

// Aims with a finger as a player would, and waits for the end of the round.
void Shoot(Arguments& arguments) {
    NeedPlay();
    const int cell = int(arguments.Number());
    const std::vector<AimTarget> targets = Aim(GameTypeMgr::Instance().GameModel()).Targets(0.25f, 3);
    const auto target =
        std::find_if(targets.begin(), targets.end(), [&](const AimTarget& t) { return t.cell == cell; });
    if (target == targets.end()) Fail("no shot reaches cell {}", cell);
    const Point finger =
        ScreenFromWorld({AimLength * std::sin(target->angle), LaunchY + AimLength * std::cos(target->angle)});
    SendInput({InputEvent::Press, 0, finger, {}});
    StepFrame();
    StepFrame();
    SendInput({InputEvent::Release, 0, finger, {}});
    StepFrame();
    if (const std::string reason = StepUntil(WhyBusy, RoundSeconds); !reason.empty()) Fail("{}", reason);
}

const DriveCommand Commands[] = {{"board", "", PrintBoard}, {"shoot", "CELL", Shoot}};

}  // namespace
