// A level in its scene, from rows as in play.h: everything a player sees, with frames that the test runs.
//     LevelScene level("r r b \n"
//                      " # r  ");
//     level.At(11)->PlayDestoryEffect(SkillType::None);
#pragma once
#include "board/views/ball_ctrl.h"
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
    void Run(double seconds) const;  // frames of a sixtieth
    void UntilReady() const;         // the player may shoot
    void UntilRoundEnds() const;     // and the flower stands still

    // With a finger. Angles are degrees from straight up, to the right.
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
