#include "events/magic_hat/magic_hat_module.h"

#include "core/log_help.h"
#include "core/time_util.h"
#include "events/magic_hat/joker_conf.h"
#include "events/magic_hat/magic_hat_helper.h"
#include "events/magic_hat/magic_hat_rewards_module.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_module.h"

namespace {

const RegisterRecord<MagicHatModule> MagicHatModuleRecord(RecordOwner::Player, 11);

constexpr int GrandPrize = 10000;
constexpr int SettleLevel = 61;  // below this player level, a round carries over to the next period

int64_t RemoteSeconds(const char* key) {
    const int64_t seconds = FireBaseHelper::Instance().GetIntValue(key);
    return seconds > 0 ? seconds : 2 * UtcTimeUtil::DaySecond;
}

}  // namespace

MagicHatModule& MagicHats() {
    return DataManager::Get<MagicHatModule>();
}

std::string MagicHatModule::GetKey() const {
    return GlobalConfig::MagicHatDBName;
}

void MagicHatModule::Validate() {
    Limit(MagicHatLevel, 1, LastLevel + 1);
    Limit(MagicState, MagicHatState::Normal, MagicHatState::Replay);
    AllRewards.resize(AllRewards.size() / 2 * 2);
    if (OtherThreeRewards[0] == 0 && AllRewards.empty()) IsInMagicHat = false;  // starting a round fills the hats
}

// --- The event period

bool MagicHatModule::IsCanOpenMagicGame() const {
    const bool isKnown = PeriodsBeginTime != 0;
    if (IsStartMagicHat) return false;
    if (!isKnown && User().Level < GlobalConf::GetInt(GlobalConfig::MagicOpenLevel)) return false;
    return !IsInCoolTime();
}

void MagicHatModule::StartMagicHat() {
    IsStartMagicHat = true;
    PeriodsBeginTime = TimeUtil::Now();
    PeriodsEndTime = PeriodsBeginTime + GetDurationSeconds();
    MagicHatStarNum = 0;
    Save();
}

int64_t MagicHatModule::GetDurationSeconds() {
    const int64_t length = RemoteSeconds(RemoteGameInfo::MagicHatDuration), today = TimeUtil::TodayToNow();
    return length < today ? length : length - today;  // whole days end at midnight
}

int64_t MagicHatModule::GetCoolTimeSeconds() {
    return RemoteSeconds(RemoteGameInfo::MagicHatCoolTime);
}

bool MagicHatModule::IsInCoolTime() const {
    return PeriodsEndTime != 0 && TimeUtil::Now() - GetCoolTimeSeconds() < PeriodsEndTime;
}

bool MagicHatModule::IsEndMagic() const {
    return PeriodsEndTime != 0 && TimeUtil::Now() > PeriodsEndTime;
}

void MagicHatModule::CloseMagicHat() {
    if (IsStartMagicHat) Store(IsStartMagicHat, false);
}

int64_t MagicHatModule::CheckTimeLeft() {
    const int64_t now = TimeUtil::Now();
    if (PeriodsEndTime > now) return PeriodsEndTime - now;
    CloseMagicHat();
    return 0;
}

bool MagicHatModule::IsRedPoint() const {
    return TimeUtil::Now() > ShowIconTipTime;
}

void MagicHatModule::SetOldFreeOpen() {
    if (IsSetOldPlayer) return;
    const bool isOld = User().CompatibleData.OldMagicHat;
    OldPlayerFreeOpen = isOld && IsFinishGuide && IsStartMagicHat && MagicHatStarNum == 0;
    IsSetOldPlayer = true;
    Save();
}

// --- A round

void MagicHatModule::ClearTAData() {
    MagicHatOpenType = TAMagicHatOpenType::None;
    MagicHatReviveFree = MagicHatReviveCoins = ConsumeCoins = BonusCoins = 0;
}

void MagicHatModule::ClearRound() {
    ReplayNum = 0;
    MagicHatLevel = 1;
    AllRewards.clear();
    CurRewards = {};
    OtherThreeRewards = {};
    ShowRewardList.clear();
    MagicState = MagicHatState::Normal;
    ClearTAData();
    MagicHatRewards().ClearRewards();
}

void MagicHatModule::StarNewMagicHat() {
    LogHelp::LogDebug(LogLabel::MagicHat, "StarNewMagicHat!!");
    ClearRound();
    Store(IsInMagicHat, true);
}

bool MagicHatModule::PayStart() {
    return Inventory().Sub(PropID::Gold, StartCost);
}

void MagicHatModule::CountStart(TAMagicHatOpenType type) {
    MagicHatStarNum++;
    MagicHatOpenType = type;
    TAManager::MagicHatStart(type, User().Level, Inventory().GetPropNum(PropID::Gold));
    if (type == TAMagicHatOpenType::Free) OldPlayerFreeOpen = false;
    if (type == TAMagicHatOpenType::Coins) {
        ConsumeCoins += StartCost;
        TAManager::CoinsChanged({TACoinConsume::BuyMagicStart, StartCost});
    }
    Save();
}

bool MagicHatModule::DrawLevel() {
    using namespace MagicHatHelper;
    if (IsOpenJoker(MagicHatLevel, ConfigMgr::Get<JokerConf>().GetJokerProNums())) {
        SetOtherThreeRewards(GetRandomThreeRewards(MagicHatLevel));
        LogHelp::LogDebug(LogLabel::MagicHat, "Joker!!!!");
        return true;
    }
    const int entry = GetRandomRewards(MagicHatLevel);
    SetCurRewards(GetRewardsByNum(MagicHatLevel, entry));
    SetOtherThreeRewards(GetThreeRewardExcludeX(MagicHatLevel, entry));
    LogHelp::LogDebug(LogLabel::MagicHat, "CurReward:{}, Num:{}", CurRewards[0], CurRewards[1]);
    return false;
}

void MagicHatModule::ChangeMagicState(MagicHatState state) {
    constexpr const char* Names[] = {"Normal", "InJoker", "Replay"};
    LogHelp::LogDebug(LogLabel::MagicHat, "ChangeMagicHatViewState:{}", Names[size_t(state)]);
    Store(MagicState, state);
}

void MagicHatModule::SetCurRewards(std::span<const Reward> rewards) {
    if (rewards.size() == 1) SetCurRewards(rewards[0].id, rewards[0].count);
}

void MagicHatModule::SetOtherThreeRewards(std::span<const Reward> rewards) {
    if (2 * rewards.size() != OtherThreeRewards.size()) return;
    for (size_t i = 0; i < rewards.size(); i++) {
        OtherThreeRewards[2 * i] = int(rewards[i].id);
        OtherThreeRewards[2 * i + 1] = rewards[i].count;
    }
    Save();
}

void MagicHatModule::ShowRewardsListAdd(int id) {
    ShowRewardList.push_back(id);
    Save();
}

void MagicHatModule::MagicLevelAdd() {
    Store(MagicHatLevel, MagicHatLevel + 1);
    if (MagicHatLevel <= LastLevel) return;
    MagicHatRewards().SaveFinishRewards(PropID::Gold, GrandPrize);
    RewardsDicToArray();
}

void MagicHatModule::RewardsDicToArray() {
    AllRewards.clear();
    const MagicHatRewardsModule& pot = MagicHatRewards();
    for (const auto& [id, num] : pot.RewardDic) {
        if (num != 0) AllRewards.insert(AllRewards.end(), {int(id), num});
    }
    if (pot.ReturnDicCount() > 0) Save();
}

// --- Continuing after the joker

int MagicHatModule::ReturnReplayCost() const {
    return GlobalConf::GetAt(GlobalConfig::JokerReplayCost, ReplayNum, StartCost);
}

void MagicHatModule::FreeReplay() {
    FreeReplayNum++;
    MagicHatReviveFree++;
    IsHaveFreeReplay = false;
    ChangeMagicState(MagicHatState::Replay);
}

bool MagicHatModule::BuyReplay() {
    const int cost = ReturnReplayCost();
    if (cost > 0 && !Inventory().Sub(PropID::Gold, cost)) return false;
    ReplayNum++;
    MagicHatReviveCoins++;
    ConsumeCoins += cost;
    ChangeMagicState(MagicHatState::Replay);
    TAManager::CoinsChanged({TACoinConsume::BuyMagicJokerReplay, cost});
    return true;
}

// --- The end of a round

bool MagicHatModule::Leave() {
    const bool isLost = MagicState == MagicHatState::InJoker;
    RewardsDicToArray();
    if (!isLost && !AllRewards.empty()) return true;
    FinishThisRoundMagic(isLost ? TAMagicHatEndStatus::Fail : TAMagicHatEndStatus::Claim);
    return false;
}

void MagicHatModule::Claim() {
    if (!IsInMagicHat) return;
    const int coins = Inventory().AddRewards(Pot());
    TAManager::CoinsChanged({TACoinBonus::MagicJoker, coins});
    BonusCoins += coins;
    FinishThisRoundMagic(TAMagicHatEndStatus::Claim);
}

bool MagicHatModule::ResetMagicState() {
    LogHelp::LogDebug(LogLabel::MagicHat, "ResetMagicState");
    if (IsEndMagic()) CloseMagicHat();
    if (User().Level < SettleLevel) return false;
    SetOldFreeOpen();
    return IsInMagicHat && !IsStartMagicHat && Leave();
}

void MagicHatModule::FinishThisRoundMagic(TAMagicHatEndStatus status) {
    LogHelp::LogDebug(LogLabel::MagicHat, "FinishThisRoundMagic!!");
    MagicHatEndStatus = status;
    TAManager::MagicHatEnd(
        {MagicHatOpenType, MagicHatReviveFree, MagicHatReviveCoins, ConsumeCoins, BonusCoins, MagicHatLevel, status});
    ClearRound();
    IsInMagicHat = IsHaveFreeReplay = false;
    Save();
}

void MagicHatModule::CloseResetMagic() {
    PeriodsEndTime = TimeUtil::Now();
    CloseMagicHat();
}
