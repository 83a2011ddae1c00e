#include "shop/iap_observer.h"

#include <algorithm>
#include <climits>

#include "core/event_bus.h"
#include "core/log_help.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/saves/app_purchase.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "home/pages/home_icon.h"
#include "home/wardrobe/role_cloths_view.h"
#include "inventory/prop_module.h"
#include "shop/gold_pass_module.h"
#include "shop/no_shown_controller.h"
#include "shop/piggy_bank_conf.h"
#include "shop/piggy_bank_data.h"
#include "shop/seasonal_gift.h"
#include "shop/shop_conf.h"

namespace {

NoShownController& Pending() {
    return NoShownController::Instance();
}

// If the product isn't the player's current tier, a lower one pays plain coins and a higher one replaces the tier.
void GrantPiggy(IAPProductID product, int coins) {
    constexpr LogLabel Label = LogLabel::System;
    auto& bank = PiggyBank();
    const IAPProductID current = PiggyTiers().GetShopId(bank.PiggyLevel);
    const auto payCoins = [coins] {
        Inventory().AddPayCoins(coins);
        Pending().PushIAPProps(PropID::Gold, coins);
    };
    if (!bank.IsOpenPiggy()) {
        payCoins();
        LogHelp::LogWarning(Label, "No Open Piggy!!! OnlyCoins, RewardCoins: {}", coins);
    } else if (product < current || bank.IsBuyPiggySuceess) {  // a bank that is paid for can't be bought twice
        payCoins();
        LogHelp::LogWarning(Label, "ProductId < curPiggy, OnlyCoins, RewardCoins: {}", coins);
    } else if (product > current) {
        bank.SetPiggyLevelAndCoins(PiggyBankData::ReturnLevelByProductId(product), coins);
        Pending().PushPiggy();
        LogHelp::LogWarning(Label, "ProductId > curPiggy, ProductLevel: {}, RewardCoins: {}", bank.PiggyLevel, coins);
    } else {
        if (!bank.CanBuyPiggyBank()) {
            bank.SetCoinsInPiggyBank(coins);
            LogHelp::LogWarning(Label, "Normal Piggy!! Can'tBuyPiggy!!! SaveCoin:{}", coins);
        }
        Pending().PushPiggy();
        LogHelp::LogDebug(Label, "Normal Piggy!!");
    }
}

void GrantOutfit(const SeasonalGift& gift, const ShopBase& product) {
    auto& user = User();
    const int outfit = gift.Outfit();
    user.SetNewClothesIndex(outfit);
    EnumEvent::Dispatch(EventDefine::GetNewClothes);
    if (user.IsHaveActivityClothes(outfit)) {
        user.SubActivitiesClothes(outfit);
        if (RoleClothsView::Instance) RoleClothsView::Instance->ReSortingClothesList(outfit);
    }
    TAManager::AttireCoinsChanged({TAAttireCoinBonus::Pay, PropModule::ReturnAttireCoinsNum(product.Rewards)});
    TAManager::AttireClothesGet(outfit, TAAttireClothesFrom::Activity);
}

// Returns the seasonal offer and the pack number, or null and 0. A Valentine pack of another reward level has no offer.
std::pair<SeasonalGift*, int> SeasonOf(IAPProductID product) {
    for (SeasonalGift* gift : SeasonalGift::All()) {
        for (const int pack : {1, 2}) {
            if (gift->Product(pack) == product) return {gift, pack};
        }
    }
    return {};
}

void GrantRewards(const ShopBase& product, int coins) {
    if (product.ID >= IAPProductID::Piggy1 && product.ID <= IAPProductID::Piggy4) return GrantPiggy(product.ID, coins);
    const auto [season, pack] = SeasonOf(product.ID);
    if (season) season->Buy(pack);
    if (coins > 0) Inventory().AddPayCoins(coins);
    Inventory().AddRewards(product.Rewards);
    if (pack == 2) {
        GrantOutfit(*season, product);
        Pending().PushSecondPack(product.ID);
    } else if (product.ID == IAPProductID::GoldPass) {
        Pending().PushGoldPass();
        GoldPass().BuyGoldPass();
        JudgeIcon("GoldPassButton");
        EnumEvent::Dispatch(EventDefine::SplashGoldPassIcon);
    } else {
        if (product.ID >= IAPProductID::Cake1 && product.ID <= IAPProductID::Cake5) Pending().PushCake();
        Pending().PushIAPProps(PropID::Gold, coins);
        Pending().PushIAPProps(product.Rewards);
    }
}

void ReportEvents(const IAPTransaction& bought, const ShopBase& product, int coins, int goldBefore, bool isFirst) {
    TAEventPay pay = bought.EventPay.value_or(TAEventPay{.ProductID = int(product.ID), .PriceInUSD = product.Price()});
    pay.IsFirstPay = isFirst;
    pay.UserCoins = goldBefore;
    pay.UserLevel = User().Level;
    pay.Quantity = bought.Quantity;
    TAManager::Pay(pay);
    TAManager::CoinsChanged({TACoinBonus::Pay, coins});
}

}  // namespace

void IAPObserver::GrantTransaction(const IAPTransaction& bought) {
    const ShopBase* product = ConfigMgr::Get<ShopConf>().GetPropBase(bought.ProductID);
    if (!product) return LogError("product {} was paid, but is not sold", int(bought.ProductID));
    auto& user = User();
    const int goldBefore = Inventory().GetPropNum(PropID::Gold);
    const bool isFirst = !user.HasRecharge;
    Spending().Raise(product->Price());
    user.SetRechargeFlag();
    const int coins = int(std::clamp<int64_t>(int64_t(product->Coins) * bought.Quantity, 0, INT_MAX));
    GrantRewards(*product, coins);
    Inventory().Save();  // AddPayCoins doesn't save
    ReportEvents(bought, *product, coins, goldBefore, isFirst);
}
