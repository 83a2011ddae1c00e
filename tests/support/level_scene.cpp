#include "support/level_scene.h"

#include "assets/particle_pools.h"
#include "assets/res_mgr.h"
#include "core/singleton.h"
#include "engine/assets/template.h"
#include "engine/base/random.h"

LevelScene::LevelScene(const std::string& rows, const std::string& balls, const LevelSigns& signs, GameType mode)
    : LevelScene(ReadLevel(rows, balls, signs, mode)) {}

LevelScene::LevelScene(LevelConf level) : _level(std::move(level)) {
    LoadBallRecords();
    SeedRandom(1);
    GameTypeMgr::Instance().SetGameModel(_level);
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
    for (double time = 0; time < seconds; time += 1 / 60.0) World::RunFrame(1 / 60.0);
}

void LevelScene::UntilReady() const {
    for (int i = 0; i < 100 && !GameTypeMgr::Instance().StateIsPlayGame(); i++) Run(0.1);
    ASSERT_TRUE(GameTypeMgr::Instance().StateIsPlayGame());
}
