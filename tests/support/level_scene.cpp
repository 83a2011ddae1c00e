/*
 * Runs a level in its real scene, frame by frame at 60 a second, and plays it with simulated
 * touches. The constructor prepares the tables, the game state and the resident components before
 * it switches to the scene, which needs them. Tests then wait for the launcher, aim and release,
 * and wait for the round to end.
 */
#include "support/level_scene.h"

#include <cmath>

#include "assets/particle_pools.h"
#include "assets/res_mgr.h"
#include "core/singleton.h"
#include "engine/assets/template.h"
#include "engine/base/random.h"
#include "engine/platform/input.h"
#include "engine/scene/camera.h"
#include "level/modes/rotate_center_ctrl.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/draw_line.h"

namespace {

// The finger is 4 units from the launch position. The frame that follows lets the game handle the
// input before the next one is sent.
void SendFinger(InputEvent::Kind kind, float degrees) {
    SendInput({kind, 0, ScreenFromWorld(BornBoxCtrl::Instance->LaunchBallPos() + LevelScene::Toward(degrees) * 4), {}});
    World::RunFrame(1 / 60.0);
}

bool IsBusy() {
    const GameTypeMgr& game = GameTypeMgr::Instance();
    const bool turns = RotateCenterCtrl::Instance && RotateCenterCtrl::Instance->IsTurning();
    return turns || (game.GameState() == GameState::Playing && !game.StateIsPlayGame());
}

}  // namespace

LevelScene::LevelScene(const std::string& rows, const std::string& balls, const LevelSigns& signs, GameType mode)
    : LevelScene(ReadLevel(rows, balls, signs, mode)) {}

LevelScene::LevelScene(LevelConf level) : _level(std::move(level)) {
    LoadBallRecords();
    SeedRandom(1);
    GameTypeMgr::Instance().SetGameType(_level);
    GameTypeMgr::Instance().SetGameState(GameState::Loading);
    World::Resident()->Add<ResMgr>();
    World::Resident()->Add<ParticlePools>();
    World::SwitchScene("Game", [](Ref<Node> root) { Template::Find("Scene/Game")->Root().CopyOnto(*root); });
    Run(0.03);
}

LevelScene::~LevelScene() {
    World::Reset();
    FreeSingletons();
}

void LevelScene::Run(double seconds) const {
    // Rounds up to whole frames: 0.03 seconds run two.
    for (double time = 0; time < seconds; time += 1 / 60.0) World::RunFrame(1 / 60.0);
}

void LevelScene::UntilReady() const {
    // Gives up after about 10 seconds. The assertion leaves only this method, so the calling test
    // goes on after a failure.
    for (int i = 0; i < 100 && !GameTypeMgr::Instance().StateIsPlayGame(); i++) Run(0.1);
    ASSERT_TRUE(GameTypeMgr::Instance().StateIsPlayGame());
}

void LevelScene::UntilRoundEnds() const {
    // At most 1200 frames, which is 20 seconds of game time.
    for (int frame = 0; frame < 20 * 60 && IsBusy(); frame++) World::RunFrame(1 / 60.0);
    ASSERT_FALSE(IsBusy()) << HeadlessGame::Text();
}

Point LevelScene::Toward(float degrees) {
    const float angle = degrees * float(M_PI / 180);
    return {std::sin(angle), std::cos(angle)};
}

// Tries 0, 0.25, -0.25, 0.5 and so on up to 58.75 degrees either way, so the first hit is the one
// closest to straight up. Both neighbours 0.1 degrees away must reach the cell too, which rules
// out shots that barely make it.
float LevelScene::AngleTo(int cell) {
    const auto reaches = [&](float degrees) { return DrawLine::Instance->Trace(Toward(degrees)).target == cell; };
    for (float away = 0; away < 59; away += 0.25f) {
        for (const float degrees : {away, -away}) {
            if (reaches(degrees - 0.1f) && reaches(degrees + 0.1f)) return degrees;
        }
    }
    ADD_FAILURE() << "no shot reaches cell " << cell;
    return 0;
}

void LevelScene::Aim(float degrees) const {
    SendFinger(InputEvent::Press, degrees);
}

void LevelScene::Release(float degrees) const {
    SendFinger(InputEvent::Release, degrees);
}
