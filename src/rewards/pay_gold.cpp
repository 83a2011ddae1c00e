#include "rewards/pay_gold.h"

#include "foundation/data_manager.h"
#include "rewards/prop_module.h"
#include "ui/ui_mgr.h"

bool PayGoldOrOpenShop(BaseView& view, int cost) {
    if (cost <= 0 || DataManager::Get<PropModule>().Sub(PropID::Gold, cost)) return true;
    view.Style = PopupStyle::None;
    UIMgr::Instance->PopShopView();
    return false;
}
