// State of the current level: game mode, board, game state, and the busy flags that block input.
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

    // Creates an empty board for the level's mode. For an unknown mode it clears and keeps the old board.
    GameBase& SetGameType(const LevelConf& level);
    GameBase& GameModel();  // creates an empty CleanAll board if there is no board yet
    std::unique_ptr<GameBase> SwapGameModel(std::unique_ptr<GameBase> model);  // for trying out a shot on a copy

    GameType CurGameType() const { return _gameType; }
    ::GameState GameState() const { return _gameState; }
    StandbyState CurStandby() const { return _standbyState; }
    void SetGameState(::GameState state);  // entering Playing clears all busy flags
    void AddStandbyState(StandbyState state);
    void RemoveStandbyState(StandbyState state);
    bool IsStandHaveState(StandbyState state) const;
    bool StateIsPlayGame() const;
    static EColorType SkillTypeToColorType(SkillType skill);  // the colour whose energy arms this skill

private:
    void RegisterListener();
    void SetGameModel(const LevelConf& level);
    void OnBallColorChange(const std::any& change);
    void OnBornFirstBallChg();

    std::unique_ptr<GameBase> _gameModel;
    std::unique_ptr<GameBase> _lastModel;  // kept alive: its scene is still visible during the scene transition
    GameType _gameType{};
    ::GameState _gameState = ::GameState::Loading;
    StandbyState _standbyState = StandbyState::Normal;
};
