// Everything that is sold for money.
#pragma once
#include <vector>

#include "foundation/config_base.h"

enum class IAPProductID {
    None = 0,
    UnlimiteLives2HR = 100,
    Pack1 = 201,  // to 206: coins with things
    Coins1 = 301,
    Piggy1 = 401,  // to 404, by the bank's level
    Piggy4 = 404,
    Cake1 = 501,  // to 505, from the cheapest on
    Cake5 = 505,
    GoldPass = 601,
    Christmas1 = 701,  // and the second pack, so for each season
    NewYear1 = 801,
    Valentine1_1 = 901,  // two more pairs for who pays more
};

struct ShopBase {
    IAPProductID ID{};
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

    float Price() const;  // in US dollars, 0 for what isn't a number
};

class ShopConf : public ConfigTable<IAPProductID, ShopBase> {
public:
    std::string GetName() const override;
};
