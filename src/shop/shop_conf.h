// Everything that is sold for money.
#pragma once
#include <vector>

#include "foundation/config_base.h"

struct ShopBase {
    int ID = 0;
    std::string ProductID;  // what the store calls it
    std::string IOSProductID;
    std::string Name;
    std::string PriceUSD;
    std::string PriceRMB;
    int IsConsumable = 0;
    int Coins = 0;
    int RechargeType = 0;  // how the shop shows it
    std::string CornerMark;
    std::string ProductName;
    std::string ConisIconName;
    std::vector<int> Rewards;  // item, count, item, count
    int Discount = 0;          // per cent
};

class ShopConf : public ConfigTable<int, ShopBase> {
public:
    std::string GetName() const override;
};
