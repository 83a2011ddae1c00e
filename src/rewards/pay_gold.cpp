#include "rewards/pay_gold.h"

#include "inventory/prop_module.h"
#include "ui/popups/ui_mgr.h"

bool PayGoldOrOpenShop(BaseView& view, int cost) {
    if (cost <= 0 || Inventory().Sub(PropID::Gold, cost)) return true;
    view.Style = PopupStyle::None;
    UIMgr::Instance->PopShopView();
    return false;
}
