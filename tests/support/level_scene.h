// A level with its full scene, built from text rows as in play.h. The test runs the frames.
//     LevelScene level("r r b \n"
//                      " # r  ");
//     level.At(11)->PlayDestoryEffect(SkillType::None);
#pragma once
#include "board/views/ball_ctrl.h"
#include "foundation/tables/game_modes.h"
#include "level/main_game.h"
#include "support/baked_assets.h"
#include "support/play.h"
#include "support/scene_test.h"

class LevelScene {
public:
    explicit LevelScene(const std::string& rows, const std::string& balls = "rrrrrr", const LevelSigns& signs = {},
                        GameType mode = GameType::SavePet);
    explicit LevelScene(LevelConf level);
    ~LevelScene();

    Ref<BallCtrl> At(int index) const { return MainGame::Instance->GetBallCtrlByIndex(index); }
    GameBase& Board() const { return GameTypeMgr::Instance().GameModel(); }
    void Run(double seconds) const;  // at 60 frames a second
    void UntilReady() const;         // until the player may shoot
    void UntilRoundEnds() const;     // also waits for the flower to stop rotating

    // Simulated touches. Angles are degrees clockwise from straight up.
    static Point Toward(float degrees);
    static float AngleTo(int cell);  // the straightest shot that lands there
    void Aim(float degrees) const;
    void Release(float degrees) const;
    void Shoot(float degrees) const {
        Aim(degrees);
        Release(degrees);
    }

private:
    const BakedAssets _baked;
    const LevelConf _level;
};
