#include "shop/iap_observer.h"

#include <algorithm>
#include <climits>

#include "core/event_bus.h"
#include "core/log_help.h"
#include "foundation/app_purchase.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/ta_manager.h"
#include "foundation/user_module.h"
#include "home/home_icon.h"
#include "home/role_cloths_view.h"
#include "rewards/prop_module.h"
#include "shop/gold_pass_module.h"
#include "shop/no_shown_controller.h"
#include "shop/piggy_bank_conf.h"
#include "shop/piggy_bank_data.h"
#include "shop/seasonal_gift.h"
#include "shop/shop_conf.h"
#include "shop/store.h"

namespace {

PropModule& Inventory() {
    return DataManager::Get<PropModule>();
}
NoShownController& Shows() {
    return NoShownController::Instance();
}

// More of it than the player has is paid in coins: another bank was opened meanwhile.
void GrantPiggy(IAPProductID product, int coins) {
    auto& bank = DataManager::Get<PiggyBankData>();
    const IAPProductID current = bank.Conf().ShopId;
    if (!bank.IsPiggy || product < current) {
        LogHelp::LogWarning(LogLabel::System, "the piggy bank {} is not there: {} coins instead", int(product), coins);
        Inventory().AddPayCoins(coins);
        return Shows().PushIAPProps(PropID::Gold, coins);
    }
    if (product > current) {
        bank.SetPiggyLevelAndCoins(int(product) - int(IAPProductID::Piggy1) + 1, coins);
    } else if (!bank.CanBuyPiggyBank()) {
        bank.SetPiggyLevelAndCoins(bank.PiggyLevel, coins);
    }
    Shows().PushPiggy();
}

void GrantOutfit(const SeasonalGift& gift, const ShopBase& product) {
    auto& user = DataManager::Get<UserModule>();
    const int outfit = gift.Outfit();
    user.SubActivitiesClothes(outfit);
    user.SetNewClothesIndex(outfit);
    EnumEvent::Dispatch(EventDefine::GetNewClothes);
    TAManager::AttireCoinsChanged({TAAttireCoinBonus::Pay, PropModule::ReturnAttireCoinsNum(product.Rewards)});
    TAManager::AttireClothesGet(outfit, TAAttireClothesFrom::Activity);
}

// The seasonal pack that it is in the present offer: 1, 2. Valentine's of another level are no packs of the offer.
std::pair<SeasonalGift*, int> SeasonOf(IAPProductID product) {
    for (SeasonalGift* gift : SeasonalGift::All()) {
        for (const int pack : {1, 2}) {
            if (gift->Product(pack) == product) return {gift, pack};
        }
    }
    return {};
}

void Reward(const ShopBase& product, int coins) {
    if (product.ID >= IAPProductID::Piggy1 && product.ID <= IAPProductID::Piggy4) return GrantPiggy(product.ID, coins);
    const auto [season, pack] = SeasonOf(product.ID);
    if (season) season->Buy(pack);
    if (coins > 0) Inventory().AddPayCoins(coins);
    Inventory().AddRewards(product.Rewards);
    if (pack == 2) {
        GrantOutfit(*season, product);
        Shows().PushSecondPack(product.ID, season->Outfit());
    } else if (product.ID == IAPProductID::GoldPass) {
        auto& pass = DataManager::Get<GoldPassModule>();
        pass.IsDid = true;
        pass.Save();
        JudgeIcon("GoldPassButton");
        EnumEvent::Dispatch(EventDefine::SplashGoldPassIcon);
        Shows().PushGoldPass();
    } else {
        if (product.ID >= IAPProductID::Cake1 && product.ID <= IAPProductID::Cake5) Shows().PushCake();
        Shows().PushIAPProps(PropID::Gold, coins);
        Shows().PushIAPProps(product.Rewards);
    }
}

void Report(const IAPTransaction& bought, const ShopBase& product, int coins, int goldBefore, bool isFirst) {
    TAEventPay pay = {.ProductID = int(product.ID),
                      .IsFirstPay = isFirst,
                      .PriceInUSD = product.Price(),
                      .UserLevel = DataManager::Get<UserModule>().Level,
                      .PayScene = bought.PayScene,
                      .UserCoins = goldBefore,
                      .Quantity = bought.Quantity};
    if (bought.LevelID) pay.SetLevel(bought.IsTreasure ? TALevelType::Treasure : TALevelType::Main, bought.LevelID);
    TAManager::Pay(pay);
    TAManager::CoinsChanged({TACoinBonus::Pay, coins});
}

}  // namespace

void IAPObserver::GrantTransaction(const IAPTransaction& bought) {
    const ShopBase* product = ConfigMgr::Get<ShopConf>().Find(bought.ProductID);
    if (!product) return LogError("product {} was paid, but is not sold", int(bought.ProductID));
    auto& user = DataManager::Get<UserModule>();
    const int goldBefore = Inventory().GetPropNum(PropID::Gold);
    const bool isFirst = !user.HasRecharge;
    auto& purchases = DataManager::Get<AppPurchase>();
    if (product->Price() > purchases.MaxPurchase) {
        purchases.MaxPurchase = product->Price();
        purchases.Save();
    }
    user.SetRechargeFlag();
    const int coins = int(std::clamp<int64_t>(int64_t(product->Coins) * bought.Quantity, 0, INT_MAX));
    Reward(*product, coins);
    Inventory().Save();  // coins alone don't
    Report(bought, *product, coins, goldBefore, isFirst);
}

void IAPObserver::GrantProduct(IAPProductID id) {
    const ShopBase* product = ConfigMgr::Get<ShopConf>().Find(id);
    if (!product) return LogError("product {} is not sold", int(id));
    Reward(*product, product->Coins);
    Inventory().Save();
}
