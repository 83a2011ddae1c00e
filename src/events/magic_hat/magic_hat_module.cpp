#include "events/magic_hat/magic_hat_module.h"

#include <algorithm>

#include "core/log_help.h"
#include "core/time_util.h"
#include "events/magic_hat/magic_hat_helper.h"
#include "events/magic_hat/magic_hat_rewards_module.h"
#include "foundation/data_manager.h"
#include "foundation/fire_base_helper.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/saved_fields.h"
#include "foundation/ta_manager.h"
#include "foundation/user_module.h"
#include "rewards/prop_module.h"

namespace {

const RegisterRecord<MagicHatModule> Registered;

constexpr int GrandPrize = 10000;
constexpr int SettleLevel = 61;  // runs of players below it wait for the next window

int64_t RemoteSeconds(const char* key) {
    const int64_t seconds = FireBaseHelper::Instance().GetIntValue(key);
    return seconds > 0 ? seconds : 2 * UtcTimeUtil::DaySecond;
}

MagicHatRewardsModule& Pot() {
    return DataManager::Get<MagicHatRewardsModule>();
}

}  // namespace

std::string MagicHatModule::GetKey() const {
    return "magicHatinfo";
}

// --- The window

bool MagicHatModule::IsCanOpenMagicGame() const {
    const bool isKnown = PeriodsBeginTime != 0;
    if (IsStartMagicHat) return false;
    if (!isKnown && DataManager::Get<UserModule>().Level < GlobalConf::GetInt(GlobalConfig::MagicOpenLevel))
        return false;
    return PeriodsEndTime == 0 || TimeUtil::Now() - PeriodsEndTime >= RemoteSeconds(RemoteGameInfo::MagicHatCoolTime);
}

void MagicHatModule::StartMagicHat() {
    const int64_t length = RemoteSeconds(RemoteGameInfo::MagicHatDuration), today = TimeUtil::TodayToNow();
    IsStartMagicHat = true;
    PeriodsBeginTime = TimeUtil::Now();
    PeriodsEndTime =
        PeriodsBeginTime + (length < today ? length : length - today);  // at midnight, if it is long enough
    MagicHatStarNum = 0;
    ShowIconTipTime = TimeUtil::Tomorrow();
    Save();
}

int64_t MagicHatModule::TimeLeft() {
    if (!IsStartMagicHat) return 0;
    const int64_t left = PeriodsEndTime - TimeUtil::Now();
    if (left > 0) return left;
    IsStartMagicHat = false;
    Save();
    return 0;
}

bool MagicHatModule::IsRedPoint() const {
    return TimeUtil::Now() > ShowIconTipTime;
}

void MagicHatModule::HideRedPoint() {
    if (!IsRedPoint()) return;
    ShowIconTipTime = TimeUtil::Tomorrow();
    Save();
}

void MagicHatModule::SetOldFreeOpen() {
    if (IsSetOldPlayer) return;
    const bool isOld = DataManager::Get<UserModule>().CompatibleData.OldMagicHat;
    OldPlayerFreeOpen = isOld && IsFinishGuide && IsStartMagicHat && MagicHatStarNum == 0;
    IsSetOldPlayer = true;
    Save();
}

// --- A run

void MagicHatModule::ResetRun() {
    ReplayNum = 0;
    MagicHatLevel = 1;
    AllRewards.clear();
    CurRewards = {};
    OtherThreeRewards = {};
    ShowRewardList.clear();
    MagicState = MagicHatState::Normal;
    MagicHatOpenType = TAMagicHatOpenType::None;
    MagicHatReviveFree = MagicHatReviveCoins = ConsumeCoins = BonusCoins = 0;
    Pot().ClearRewards();
}

bool MagicHatModule::StarNewMagicHat(TAMagicHatOpenType type) {
    const int cost = type == TAMagicHatOpenType::Coins ? StartCost : 0;
    PropModule& inventory = DataManager::Get<PropModule>();
    if (cost && !inventory.Sub(PropID::Gold, cost)) return false;
    LogHelp::LogDebug(LogLabel::MagicHat, "StarNewMagicHat!!");
    ResetRun();
    IsInMagicHat = true;
    MagicHatStarNum++;
    MagicHatOpenType = type;
    ConsumeCoins = cost;
    IsHaveFreeReplay |= !IsFinishGuide;
    if (type == TAMagicHatOpenType::Free) OldPlayerFreeOpen = false;
    Save();
    TAManager::MagicHatStart(type, DataManager::Get<UserModule>().Level, inventory.GetPropNum(PropID::Gold));
    TAManager::CoinsChanged({TACoinConsume::BuyMagicStart, cost});
    return true;
}

bool MagicHatModule::InitMagicHatProp() {
    const bool isJoker = MagicHatHelper::IsOpenJoker(MagicHatLevel);
    const int picked = isJoker ? 0 : 2;  // of the joker's level the last reward stays
    const std::vector<int> drawn = MagicHatHelper::DrawRewards(MagicHatLevel, isJoker ? 3 : 4);
    if (drawn.empty()) return false;
    std::copy_n(drawn.begin(), picked, CurRewards.begin());
    std::copy_n(drawn.begin() + picked, OtherThreeRewards.size(), OtherThreeRewards.begin());
    Save();
    return isJoker;
}

void MagicHatModule::SetCurRewards(PropID id, int num) {
    CurRewards = {int(id), num};
    Save();
}

void MagicHatModule::WinLevel() {
    const auto [id, num] = CurRewards;
    Pot().AddReward(PropID(id), num);
    if (std::ranges::find(ShowRewardList, id) == ShowRewardList.end()) ShowRewardList.push_back(id);
    MagicState = MagicHatState::Normal;
    if (++MagicHatLevel > LastLevel) Pot().AddReward(PropID::Gold, GrandPrize);
    Save();
}

void MagicHatModule::HitJoker() {
    MagicState = MagicHatState::InJoker;
    Save();
}

int MagicHatModule::ReturnReplayCost() const {
    if (IsHaveFreeReplay && FreeReplayNum == 0) return 0;
    const std::vector<int>* prices = GlobalConf::GetArray(GlobalConfig::JokerReplayCost);
    if (!prices || prices->empty()) return StartCost;
    return (*prices)[std::min(size_t(ReplayNum), prices->size() - 1)];
}

bool MagicHatModule::BuyReplay() {
    const int cost = ReturnReplayCost();
    if (cost == 0) {
        IsHaveFreeReplay = false;
        FreeReplayNum++;
        MagicHatReviveFree++;
    } else {
        if (!DataManager::Get<PropModule>().Sub(PropID::Gold, cost)) return false;
        TAManager::CoinsChanged({TACoinConsume::BuyMagicJokerReplay, cost});
        ReplayNum++;
        MagicHatReviveCoins++;
        ConsumeCoins += cost;
    }
    MagicState = MagicHatState::Replay;
    Save();
    return true;
}

void MagicHatModule::FinishGuide() {
    IsFinishGuide = true;
    Save();
}

// --- Its end

bool MagicHatModule::Leave() {
    AllRewards = Pot().ToList();
    if (MagicState == MagicHatState::InJoker) {
        FinishThisRoundMagic(TAMagicHatEndStatus::Fail);
        return false;
    }
    if (AllRewards.empty()) {
        FinishThisRoundMagic(TAMagicHatEndStatus::Claim);
        return false;
    }
    Save();
    return true;
}

void MagicHatModule::Claim() {
    if (!IsInMagicHat) return;
    const int coins = DataManager::Get<PropModule>().AddRewards(AllRewards);
    TAManager::CoinsChanged({TACoinBonus::MagicJoker, coins});
    BonusCoins += coins;
    FinishThisRoundMagic(TAMagicHatEndStatus::Claim);
}

bool MagicHatModule::LeaveClosed() {
    TimeLeft();
    if (DataManager::Get<UserModule>().Level < SettleLevel) return false;
    SetOldFreeOpen();
    return IsInMagicHat && !IsStartMagicHat && Leave();
}

void MagicHatModule::FinishThisRoundMagic(TAMagicHatEndStatus status) {
    LogHelp::LogDebug(LogLabel::MagicHat, "FinishThisRoundMagic!!");
    MagicHatEndStatus = status;
    TAManager::MagicHatEnd(
        {MagicHatOpenType, MagicHatReviveFree, MagicHatReviveCoins, ConsumeCoins, BonusCoins, MagicHatLevel, status});
    ResetRun();
    IsInMagicHat = IsHaveFreeReplay = false;
    Save();
}
