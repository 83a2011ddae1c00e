// What every part of a running level asks first: its mode, the board, where the level stands and what keeps it busy.
#pragma once
#include <any>
#include <memory>

#include "board/pieces/ball_types.h"
#include "core/singleton.h"
#include "foundation/tables/level_conf.h"

class GameBase;

enum class GameState { Loading, Starting, Playing, GameVictory, GameFail };
enum class StandbyState {  // bits; Normal: the player may act
    Normal = 0,
    BallFly = 1,
    PlayEffect = 2,
    SwitchBornBall = 4,
    FlowerMove = 8,
    DrawLine = 16,
    MeshesMove = 32,
    RotateWipeEffect = 64
};

class GameTypeMgr : public Singleton<GameTypeMgr> {
public:
    GameTypeMgr();
    ~GameTypeMgr();

    // A fresh board of the level's mode, still empty. An unknown mode keeps the old board, cleaned.
    GameBase& SetGameType(const LevelConf& level);
    GameBase& GameModel();  // one of the first mode when none was made
    std::unique_ptr<GameBase> SwapGameModel(std::unique_ptr<GameBase> model);  // for trying out a shot on a copy

    GameType CurGameType() const { return _gameType; }
    ::GameState GameState() const { return _gameState; }
    StandbyState CurStandby() const { return _standbyState; }
    void SetGameState(::GameState state);  // beginning to play ends every busy state
    void AddStandbyState(StandbyState state);
    void RemoveStandbyState(StandbyState state);
    bool IsStandHaveState(StandbyState state) const;
    bool StateIsPlayGame() const;
    static EColorType SkillTypeToColorType(SkillType skill);  // whose energy arms a colour skill

private:
    void RegisterListener();
    void SetGameModel(const LevelConf& level);
    void OnBallColorChange(const std::any& change);
    void OnBornFirstBallChg();

    std::unique_ptr<GameBase> _gameModel;
    std::unique_ptr<GameBase> _lastModel;  // its scene may still be seen while the curtain falls
    GameType _gameType = GameType::CleanAll;
    ::GameState _gameState = ::GameState::Loading;
    StandbyState _standbyState = StandbyState::Normal;
};
