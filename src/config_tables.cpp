// Lists every configuration table, in the order ConfigMgr::Init loads them.
#include "events/collect/collect_award_conf.h"
#include "events/magic_hat/joker_conf.h"
#include "events/race/race_conf.h"
#include "events/sign_in/sign_act_module.h"
#include "events/treasure/medal_conf.h"
#include "events/treasure/treasure_gift_conf.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "home/room/area_conf.h"
#include "home/wardrobe/role_clothes_conf.h"
#include "inventory/prop_conf.h"
#include "shop/piggy_bank_conf.h"
#include "shop/shop_conf.h"
#include "wiring.h"

// To add a table, include its header above and give it a place in the list. Position decides the
// load order, so a table whose loading reads another one has to stand behind it.
void ListConfigTables() {
    ConfigMgr::ListTables<PropConf, GlobalConf, AreaConf, ShopConf, SignAwardConf, MedalConf, TreasureGiftConf,
                          CollectAwardConf, CollectDropConf, PiggyBankConf, JokerConf, RaceConf, RoleClothesConf>();
}
