// Config table of the in-app purchase products.
#pragma once
#include <optional>

#include "foundation/prop_id.h"
#include "foundation/reward.h"
#include "foundation/tables/config_base.h"

// clang-format off
enum class IAPProductID {
    None = 0,
    UnlimiteLives2HR = 100, SpecialOffer1 = 100, SpecialOffer2, SpecialOffer3,
    Pack1 = 201, Pack2, Pack3, Pack4, Pack5, Pack6,
    Coins1 = 301, Coins2, Coins3, Coins4, Coins5, Coins6,
    Piggy1 = 401, Piggy2, Piggy3, Piggy4,
    Cake1 = 501, Cake2, Cake3, Cake4, Cake5,
    GoldPass = 601,
    Christmas1 = 701, Christmas2,
    NewYear1 = 801, NewYear2,
    Valentine1_1 = 901, Valentine1_2, Valentine2_1, Valentine2_2, Valentine3_1, Valentine3_2,
};
// clang-format on

struct ShopBase {
    IAPProductID ID{};
    std::string ProductID;  // the platform store's ID
    std::string IOSProductID;
    std::string Name;
    std::string PriceUSD;
    std::string PriceRMB;
    int IsConsumable = 0;
    int Coins = 0;
    int RechargeType = 0;  // selects the shop row's template
    std::string CornerMark;
    std::string ProductName;
    std::string ConisIconName;
    RewardList Rewards;
    int Discount = 0;  // per cent

    float Price() const;                               // in US dollars; 0 if PriceUSD isn't a number
    std::optional<int> FinalCount(PropID item) const;  // the last reward's count, if that reward is `item`
};

class ShopConf : public ConfigTable<IAPProductID, ShopBase> {
public:
    std::string GetName() const override;
    const OrderedMap<IAPProductID, ShopBase>& AllConfs() const { return Rows(); }
    const ShopBase* GetPropBase(IAPProductID id) const { return Find(id); }
    const ShopBase* FindInStore(std::string_view productId) const;

    // Not called by the game
    std::string GetProductName(IAPProductID id) const;  // a text key; "" without a row
};
