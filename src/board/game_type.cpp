#include "board/game_type.h"

#include "board/board_hosts.h"
#include "board/game_base.h"
#include "board/neighbours.h"
#include "core/event_bus.h"
#include "foundation/tables/game_modes.h"

GameTypeMgr::GameTypeMgr() {
    RegisterListener();
}
GameTypeMgr::~GameTypeMgr() = default;

// Registered once for all boards: events go to the current one, which may be a bot's copy.
void GameTypeMgr::RegisterListener() {
    EnumEventParams::Register(EventDefine::BallColorChange, {this, &GameTypeMgr::OnBallColorChange});
    EnumEvent::Register(EventDefine::BornFirstBallChg, {this, &GameTypeMgr::OnBornFirstBallChg});
}

void GameTypeMgr::OnBallColorChange(const std::any& change) {
    if (const auto* param = std::any_cast<BallChangeColorParam>(&change)) GameModel().OnBallColorChange(*param);
}
void GameTypeMgr::OnBornFirstBallChg() {
    GameModel().UpdateMirrorBallColor();
}

GameBase& GameTypeMgr::SetGameType(const LevelConf& level) {
    _gameType = level.gameMold;
    SetGameModel(level);
    return GameModel();
}

void GameTypeMgr::SetGameModel(const LevelConf& level) {
    BallConfMgr::Instance().Init();
    Neighbours::launcher().Clear();
    if (auto model = GameMolds::Make(level)) {
        _lastModel = std::exchange(_gameModel, std::move(model));
    } else if (_gameModel) {
        _gameModel->CleanData();
    }
}

GameBase& GameTypeMgr::GameModel() {
    if (!_gameModel) {
        static const LevelConf empty = [] {
            LevelConf level;
            level.gameMold = GameType::CleanAll;
            level.BallList.clear();
            return level;
        }();
        _gameModel = GameMolds::Make(empty);
    }
    return *_gameModel;
}

std::unique_ptr<GameBase> GameTypeMgr::SwapGameModel(std::unique_ptr<GameBase> model) {
    return std::exchange(_gameModel, std::move(model));
}

void GameTypeMgr::SetGameState(::GameState state) {
    const bool begins = state == ::GameState::Playing && _gameState != state;
    _gameState = state;
    if (!begins) return;
    _standbyState = StandbyState::Normal;
    EnumEvent::Dispatch(EventDefine::GameStandbyStateChg);
}

void GameTypeMgr::AddStandbyState(StandbyState state) {
    _standbyState = StandbyState(int(_standbyState) | int(state));
    EnumEvent::Dispatch(EventDefine::GameStandbyStateChg);
}

void GameTypeMgr::RemoveStandbyState(StandbyState state) {
    if (!(int(_standbyState) & int(state))) return;
    _standbyState = StandbyState(int(_standbyState) & ~int(state));
    EnumEvent::Dispatch(EventDefine::GameStandbyStateChg);
}

bool GameTypeMgr::IsStandHaveState(StandbyState state) const {
    return _gameState == ::GameState::Playing && (int(_standbyState) & int(state)) != 0;
}

bool GameTypeMgr::StateIsPlayGame() const {
    return _gameState == ::GameState::Playing && _standbyState == StandbyState::Normal;
}

EColorType GameTypeMgr::SkillTypeToColorType(SkillType skill) {
    switch (skill) {
        case SkillType::ThreeCircle:
            return EColorType::Red;
        case SkillType::OneCol:
            return EColorType::Green;
        case SkillType::OneRow:
            return EColorType::Orange;
        case SkillType::ThreeArea:
            return EColorType::Blue;
        default:
            return EColorType::None;
    }
}
