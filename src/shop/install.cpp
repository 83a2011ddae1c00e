#include "shop/install.h"

#include <algorithm>

#include "assets/res_mgr.h"
#include "home/neighbours.h"
#include "level/neighbours.h"
#include "shop/cake_pack_module.h"
#include "shop/piggy_bank_data.h"
#include "shop/piggy_views.h"
#include "shop/seasonal_gift.h"

void InstallShop() {
    Neighbours::isSeasonalGiftOn = [](int outfit) {
        return std::ranges::any_of(SeasonalGift::All(), [outfit](const SeasonalGift* gift) {
            return gift->season.outfit == outfit && gift->IsRunning;
        });
    };
    Neighbours::showPiggyBank = ShowPiggyGold;
    Neighbours::onPlayerReturned = [] { CakePack().SetCanShowInPlayOn(true); };
}

void PrepareShopItems() {
    AssetsGroup<Template>& templates = ResMgr::Instance->PrefabGroup;
    for (const std::string item : {"RemoveAbs", "AdFreeGold", "SpecialOffer", "PrinceTreasure", "BuyGoldItem"}) {
        templates.TryPrepare("ShopItems/" + item + ".prefab");
    }
    if (PiggyBank().CanBuyPiggyBank()) templates.TryPrepare("ShopItems/PiggyShop.prefab");
}
