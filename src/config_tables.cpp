// Every table, in the order in which ConfigMgr::Init loads them.
#include "events/collect/collect_award_conf.h"
#include "events/collect/sign_act_module.h"
#include "events/magic_hat/joker_conf.h"
#include "events/race/race_conf.h"
#include "events/treasure/medal_conf.h"
#include "events/treasure/treasure_gift_conf.h"
#include "foundation/config_mgr.h"
#include "foundation/global_conf.h"
#include "home/area_conf.h"
#include "home/role_clothes_conf.h"
#include "rewards/prop_conf.h"
#include "shop/piggy_bank_conf.h"
#include "shop/shop_conf.h"
#include "wiring.h"

void ListConfigTables() {
    ConfigMgr::ListTables<PropConf, GlobalConf, AreaConf, ShopConf, SignAwardConf, MedalConf, TreasureGiftConf,
                          CollectAwardConf, CollectDropConf, PiggyBankConf, JokerConf, RaceConf, RoleClothesConf>();
}
