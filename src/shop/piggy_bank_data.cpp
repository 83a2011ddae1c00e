#include "shop/piggy_bank_data.h"

#include <algorithm>

#include "core/time_util.h"
#include "engine/base/log.h"
#include "foundation/neighbours.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_module.h"
#include "level/run/game_data_mgr.h"
#include "shop/install.h"
#include "shop/piggy_bank_conf.h"
#include "shop/shop_conf.h"

namespace {

const RegisterRecord<PiggyBankData> PiggyBankDataRecord(RecordOwner::Player, 9);

constexpr int LastPiggyTier = 4;

}  // namespace

std::string PiggyBankData::GetKey() const {
    return GlobalConfig::PiggyBankDBName;
}

std::string PiggyBankData::Read(const Value& from) {
    const std::string problem = SavedFields::Read(from);
    PiggyLevel = std::clamp(PiggyLevel, 1, LastPiggyTier);  // only these tiers have pictures
    return problem;
}

bool PiggyBankData::CanBuyPiggyBank() const {
    return CurBankCoin >= PiggyTiers().GetPurchaseCoin(PiggyLevel);
}

int PiggyBankData::SaveCoinInBank(int coins) {
    if (IsMax) return 0;
    const int capacity = PiggyTiers().GetMaxRewards(PiggyLevel), before = CurBankCoin;
    if (capacity < 1) {
        LogError("there is no piggy bank {}", PiggyLevel);
        return 0;
    }
    const int threshold = PiggyTiers().GetPurchaseCoin(PiggyLevel);
    const int most = std::max(capacity, before);  // an update may have lowered the capacity
    CurBankCoin = int(std::min<int64_t>(int64_t(before) + coins, most));
    if (before < threshold && CurBankCoin >= threshold) IsFirstPurchase = true;
    if (CurBankCoin >= capacity) IsMax = IsFirstMax = true;
    LogDebug("SaveCoins: {}, CurCoins: {}", coins, CurBankCoin);
    Save();
    return CurBankCoin - before;
}

void PiggyBankData::SetNextPiggyPopTime() {
    Store(PopPiggyTime, TimeUtil::Tomorrow());
}

void PiggyBankData::SetNextPiggyGoldTime() {
    Store(PiggyGoldTime, TimeUtil::Tomorrow());
}

void PiggyBankData::FirstOpenPigCallBack() {
    LogDebug("FirstOpenPigCallBack!!!");
    Store(IsPiggy, true);
}

void PiggyBankData::FirstMaxCallBack() {
    IsFirstMax = false;
    SetNextPiggyPopTime();
}

int PiggyBankData::ReturnLevelByProductId(IAPProductID product) {
    using enum IAPProductID;
    return product == Piggy2 ? 2 : product == Piggy3 ? 3 : product == Piggy4 ? 4 : 1;
}

void PiggyBankData::ClearCoinInBank() {
    PiggyGoldTime = 0;
    IsMax = false;
    SetCoinsInPiggyBank(0);
}

void PiggyBankData::PiggyBankUpLevel() {
    PiggyLevel = std::min(PiggyLevel + 1, LastPiggyTier);
    ClearCoinInBank();
}

void PiggyBankData::SetPiggyLevelAndCoins(int level, int coins) {
    PiggyLevel = std::clamp(level, 1, LastPiggyTier);
    CurBankCoin = coins;
    Save();
}

int PiggyBankData::PayOut() {
    const int coins = CurBankCoin;
    Inventory().AddPayCoins(coins);  // no limit on the amount
    Inventory().Save();
    PiggyBankUpLevel();
    SetIsBuyPiggySuceess(false);
    return coins;
}

void FillPiggyBank(GameDataMgr& attempt) {
    auto& bank = PiggyBank();
    if (!bank.IsOpenPiggy()) return;
    const bool isTreasure = Neighbours::isInGarden();
    const int coins = isTreasure ? PiggyTiers().GetTreasureCoins(bank.PiggyLevel)
                                 : PiggyTiers().GetMultiplier(bank.PiggyLevel) * attempt.RewardGoldNum;
    attempt.SetPiggySaveGoldNum(bank.SaveCoinInBank(coins));
}

void PiggyBankData::SetPigLevel(int level) {
    IsPiggy = true;
    PiggyLevel = level;
    ClearCoinInBank();
}

void PiggyBankData::GmSetCoins(int coins) {
    ClearCoinInBank();
    SaveCoinInBank(coins);
}

PiggyBankData& PiggyBank() {
    return DataManager::Get<PiggyBankData>();
}
