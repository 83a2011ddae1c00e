// Config table of the piggy bank's four tiers.
#pragma once
#include "foundation/tables/config_base.h"

enum class IAPProductID;

struct PiggyBankBase {
    int Id = 0;
    int Multiplier = 0;  // of a won level's gold
    std::string Price;
    int Discount = 0;
    int PurchaseCoin = 0;  // purchase threshold
    int MaxRewards = 0;    // capacity
    int TreasureCoins = 0;
    IAPProductID ShopId{};
};

class PiggyBankConf : public ConfigTable<int, PiggyBankBase> {
public:
    std::string GetName() const override;
    const PiggyBankBase* GetPiggyBase(int level) const { return Find(level); }

    // Zero or empty for a tier below 1 or without a row.
    int GetMultiplier(int level) const { return Tier(level).Multiplier; }
    int GetDiscount(int level) const { return Tier(level).Discount; }
    int GetPurchaseCoin(int level) const { return Tier(level).PurchaseCoin; }
    int GetMaxRewards(int level) const { return Tier(level).MaxRewards; }
    int GetTreasureCoins(int level) const { return Tier(level).TreasureCoins; }
    IAPProductID GetShopId(int level) const { return Tier(level).ShopId; }

    // Not called by the game
    std::string GetPrice(int level) const { return Tier(level).Price; }

private:
    const PiggyBankBase& Tier(int level) const;
};

const PiggyBankConf& PiggyTiers();  // the loaded table
