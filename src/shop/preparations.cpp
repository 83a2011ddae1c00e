#include "assets/res_mgr.h"
#include "foundation/saves/data_manager.h"
#include "shop/install.h"
#include "shop/piggy_bank_data.h"

void PrepareShopItems() {
    AssetsGroup<Template>& templates = ResMgr::Instance->PrefabGroup;
    for (const std::string item : {"RemoveAbs", "AdFreeGold", "SpecialOffer", "PrinceTreasure", "BuyGoldItem"}) {
        templates.TryPrepare("ShopItems/" + item + ".prefab");
    }
    if (DataManager::Get<PiggyBankData>().CanBuyPiggyBank()) templates.TryPrepare("ShopItems/PiggyShop.prefab");
}
