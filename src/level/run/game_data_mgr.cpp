#include "level/run/game_data_mgr.h"

#include <algorithm>
#include <map>

#include "board/model.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/cache.h"
#include "foundation/neighbours.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_module.h"
#include "level/neighbours.h"
#include "level/run/run_host.h"
#include "shooting/born_box_mgr.h"

namespace {

void Call(RunPhase phase, GameDataMgr& attempt) {
    for (const auto step : GameDataMgr::Steps(phase)) step(attempt);
}

}  // namespace

std::vector<void (*)(GameDataMgr&)>& GameDataMgr::Steps(RunPhase phase) {
    static std::map<RunPhase, std::vector<void (*)(GameDataMgr&)>> steps;
    return steps[phase];
}

bool RunHost::IsLock(PropID item) {
    return GlobalConf::IsLock(item, Model().Level().Id);
}
bool RunHost::PayItem(SkillType, PropID item) {
    if (!std::exchange(Cache.IsMagicBoxRainBall, false)) return Inventory().Sub(item, 1);
    LogGame("ConsumeSkillItem!!!");  // the win streak's rainbow ball is free
    return true;
}
void RunHost::GameOver() {
    GameDataMgr::Instance().GameOver(true);
}
void RunHost::AddInvalidRound() {
    GameDataMgr::Instance().Report.InvalidNum++;
}
bool RunHost::HasUseProp(PropID item) {
    return GameDataMgr::Instance().HasUseProp(item);
}
bool RunHost::IsInTreasureRoom() {
    return Neighbours::isInGarden();
}

GameDataMgr::~GameDataMgr() {
    SetHost(nullptr);
}

// --- The start

bool GameDataMgr::ReadyGame(int level, std::vector<PropID> props, PropID adProp) {
    if (!ConfigMgr::Instance().LoadLevelReadyGame(level)) return false;
    SetHost(Neighbours::makeLevelHost());
    Clear();
    IsReady = true;
    UseAdSkillPower = false;
    BuySkillPowerNum = 0;
    Level = level;
    CollectItem = PropID::None;
    _useProps = std::move(props);  // before SetGameType, whose launcher reads them
    _adProp = adProp;
    _isDoubleReward = Inventory().GetInfiniteItemTime(PropID::DoubleReward) > 0;
    Report = {};
    Report.LevelType = Neighbours::isInGarden() ? TALevelType::Treasure : TALevelType::Main;
    Report.LevelID = level;
    GameTypeMgr::Instance().SetGameType(*ConfigMgr::Instance().LevelConf());
    GameTypeMgr::Instance().SetGameState(GameState::Loading);
    Call(RunPhase::Ready, *this);
    return true;
}

void GameDataMgr::Clear() {
    IsReady = IsGameBack = IsStartPaly = IsFailReturnMain = UseAdsAddMove = false;
    RewardGoldNum = PiggySaveGoldNum = BuyMoveNum = 0;
    Cache.IsMagicBoxRainBall = false;
    Cache.ReturnMoves = 0;
}

void GameDataMgr::OnPlay() {
    if (!IsReady || IsStartPaly) return;
    IsStartPaly = true;
    User().DelEnergy(1);
    User().AddContinuousFailNum();
    for (const PropID item : _useProps) {
        if (!IsGuideFree(item, Level) && !PropModule::IsCdPropItem(item) && item != _adProp) Inventory().Sub(item, 1);
    }
    Cache.ReturnMoves = Inventory().GetPropNum(PropID::Moves);
    if (Inventory().HaveReturnBall()) Inventory().Sub(PropID::Moves, 1);
    if (User().ContinuousWin > 0) {
        Cache.WinStreakNum = User().ContinuousWin;
        User().ClearContinuousWinNum();
    }
    Call(RunPhase::Play, *this);
}

bool GameDataMgr::HasUseProp(PropID item) const {
    return GetUsePropIndex(item) < _useProps.size();
}

size_t GameDataMgr::GetUsePropIndex(PropID item) const {
    return size_t(std::ranges::find(_useProps, item) - _useProps.begin());
}

bool GameDataMgr::IsGuideFree(PropID item, int level) {
    constexpr int GuideLevel = 12;
    return level == GuideLevel &&
           (item == PropID::ThreeBallBooster || item == PropID::FiveMovesBooster || item == PropID::EnergyBooster);
}

// --- The end

void GameDataMgr::GameOver(bool win) {
    _useProps.clear();
    _adProp = PropID::None;
    if (win && IsReady) OnWin();
    IsReady = false;
}

void GameDataMgr::OnWin() {
    User().ClearContinuousFailNum();
    User().AddContinuousWinNum();
    IsGameBack = true;
    RewardGoldNum = CalcWinGold();
    User().AddEnergy(1, true);
    Inventory().AddRewards(BoosterGift(User().Level));
    if (!Neighbours::isInGarden()) GrantLevel();
    Call(RunPhase::Won, *this);
    Report.EndStatus = TALevelEndStatus::Success;
    SendTALevelEnd();
    Call(RunPhase::WinReported, *this);
}

RewardList GameDataMgr::BoosterGift(int level) {
    constexpr int Count = 3;
    RewardList gift;
    for (const PropID item : {PropID::FiveMovesBooster, PropID::ThreeBallBooster, PropID::EnergyBooster,
                              PropID::RocketGun, PropID::RainbowBall, PropID::Whirlwind}) {
        if (GlobalConf::GetPropUnlockLv(item) == level) gift.push_back({item, Count});
    }
    return gift;
}

void GameDataMgr::GrantLevel() {
    User().NextLevel();
    User().Save();
    Runtime().GameBackStar = Inventory().GetPropNum(PropID::Star);
    Runtime().GameBackGold = Inventory().GetPropNum(PropID::Gold);
    Inventory().Add(PropID::Star, 1, false, false);
    Inventory().Add(PropID::Gold, RewardGoldNum);
    TAManager::CoinsChanged({TACoinBonus::LevelCompleted, RewardGoldNum});
}

void GameDataMgr::SendTALevelEnd() const {
    TAManager::LevelEnd(Report, Inventory().GetPropNum(PropID::Gold), Report.LevelID);
}

void GameDataMgr::OnLeave(TALevelEndStatus status) {
    if (Cache.IsPlayTest) return;
    Call(RunPhase::Lost, *this);
    Report.EndStatus = status;
    SendTALevelEnd();
}

// --- Amounts

void GameDataMgr::AddBuySkillPowerNum() {
    Report.ReplenishNum = ++BuySkillPowerNum;
    LogGame("BuySkillPowerNum:{}", BuySkillPowerNum);
}

int GameDataMgr::GetBuyMoveCost() const {
    return GlobalConf::GetAt(GlobalConfig::BuyMovesCost, BuyMoveNum, 100);
}
int GameDataMgr::GetBuyMoveGetNum() const {
    return GlobalConf::GetAt(GlobalConfig::BuyMovesNum, BuyMoveNum, 5);
}

int GameDataMgr::CalcWinBaseGold() const {
    return ConfigMgr::GetAdditionalValue(ConfigMgr::Instance().GetLevelHard());
}

// Players keep the gold formula of the version they started with.
static int CalcWinGoldOld(int balls) {
    return balls < 5 ? 4 * balls : balls < 10 ? 3 * balls + 4 : balls < 21 ? 2 * balls + 13 : balls + 33;
}

static int CalcWinGoldNew(int balls) {
    return balls < 5 ? 3 * balls : balls < 11 ? 2 * balls + 4 : balls + 14;
}

static int CalcWinGoldVersion124(int balls) {
    return balls;
}

int GameDataMgr::CalcWinGold() const {
    const int balls = BornBoxMgr::Instance().GetRemainNum(), base = CalcWinBaseGold();
    if (Setting().KeepsFirstPrices()) return base + CalcWinGoldOld(balls);
    return base + (User().CompatibleData.OldGameGoldGet ? CalcWinGoldNew(balls) : CalcWinGoldVersion124(balls));
}

int GameDataMgr::CalcCollectNum() const {
    GameBase& board = Model();
    const int balls = BornBoxMgr::Instance().GetRemainNum();
    switch (CollectItem) {
        case PropID::Tomato:
            return board.CollectNum() + 3 * balls;
        case PropID::Juice:
            return board.DropNum() + 5 * balls;
        default:
            return 0;
    }
}

int GameDataMgr::CalcAllCollectNum() const {
    if (!CollectIsOpen()) return 0;
    GameBase& board = Model();
    const int gathered = CollectItem == PropID::Tomato ? board.CollectNum() : board.DropNum();
    return gathered * CalcCollectDifficMul() * (_isDoubleReward ? 2 : 1);
}

int GameDataMgr::CalcCollectDifficMul() const {
    return int(ConfigMgr::Instance().GetLevelHard()) + 1;
}
