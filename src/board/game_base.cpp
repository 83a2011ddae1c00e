#include "board/game_base.h"

#include "board/board_hosts.h"
#include "board/game_type.h"
#include "board/neighbours.h"
#include "board/roles.h"
#include "core/event_bus.h"
#include "foundation/tables/game_modes.h"

namespace {

std::array<GameMolds::Maker, std::size(GameModes)>& MoldMakers() {
    static std::array<GameMolds::Maker, std::size(GameModes)> makers{};
    return makers;
}

std::unique_ptr<LevelHost>& CurrentHost() {
    static auto host = std::make_unique<LevelHost>();
    return host;
}

}  // namespace

LevelHost& Host() {
    return *CurrentHost();
}
void SetHost(std::unique_ptr<LevelHost> host) {
    CurrentHost() = host ? std::move(host) : std::make_unique<LevelHost>();
}

void GameMolds::Register(GameType type, Maker maker) {
    MoldMakers().at(size_t(type)) = maker;
}
std::unique_ptr<GameBase> GameMolds::Make(const LevelConf& level) {
    const size_t type = size_t(level.gameMold);
    return type < MoldMakers().size() && MoldMakers()[type] ? MoldMakers()[type](level) : nullptr;
}

void GameBase::InitBallsDic() {
    InitFairyAimDic();
    BoardState::InitBallsDic();
    EachClock(&CountsDown::InitClockState);
}

void GameBase::CleanData() {
    ClearBalls();
    ClearColors();
    ClearEnergy();
    Neighbours::launcher().Clear();
    InitRoundData();
    ElemInfoDic.clear();
    for (auto& balls : _initiaBalls) balls.clear();
    _roundEndSkillBalls.clear();
    _mirrorBallDic.clear();
    ClearStandbyBalls();
    _curMaxOffset = _gameRound = 0;
    ClearCollectData();
}

void GameBase::ClearCollectData() {
    AllBallNum = TomatoNum = _collectNum = _dropNum = _dropNumExButt = _skillWipeNum = 0;
}

void GameBase::InitRoundData() {
    _dyeColorDic.clear();
    _variantBallDic.clear();
    _dropBalls.clear();
    _wipeBallId.clear();
    FairyList.clear();
    _removeColor = EColorType::None;
    _skillRound = 0;
    _hasTurned = _hasVariants = false;
}

bool GameBase::HasPropSkill() const {
    return SkillProp(_ballSkill) != PropID::None;
}

bool GameBase::AddBallSkillState(SkillType skill) {
    if (HasPropSkill()) return false;
    _ballSkill = _ballSkill | skill;
    EnumEvent::Dispatch(EventDefine::GameUseSkill);
    Host().IsComAddSkillGuide(_ballSkill);
    return true;
}

bool GameBase::AddPropSkill(SkillType skill) {
    const PropID item = SkillProp(skill);
    if (_ballSkill != SkillType::None || item == PropID::None || Host().IsLock(item)) return false;
    _ballSkill = skill;
    EnumEvent::Dispatch(EventDefine::GameUseSkill);
    Host().IsComAddSkillGuide(_ballSkill);
    return true;
}

bool GameBase::RemovePropSkill() {
    if (!HasPropSkill()) return false;
    InitBallSkill();
    return true;
}

void GameBase::ConsumeSkillItem() {
    if (HasPropSkill() && !Host().PayItem(_ballSkill, SkillProp(_ballSkill))) InitBallSkill();
}

void GameBase::ReleaseShot() {
    _roundStep = 0;
    GameTypeMgr::Instance().AddStandbyState(StandbyState::PlayEffect);
    ConsumeSkillItem();
    EnumEvent::Dispatch(EventDefine::GameCleanSkill);
    if (Host().IsHaveGuide()) Host().IsItemSkillGuide(_ballSkill);
    AddGameRound();
}

void GameBase::AddGameRound() {
    const GameState state = GameTypeMgr::Instance().GameState();
    if (state != GameState::GameVictory && state != GameState::GameFail) _gameRound++;
}

float GetRotateMapAngle(const GameBase& board) {
    if (board.Level().gameMold != GameType::RotateMap) return 0;
    return dynamic_cast<const TurnsFlowers&>(board).GetRotateMapAngle();
}

MatchInfo& GameBase::MatchInfo() {
    if (!_matchInfo) _matchInfo.emplace();
    return *_matchInfo;
}
