#include "events/magic_hat/leave_magic_hats.h"

#include "events/magic_hat/magic_hat_module.h"
#include "foundation/data_manager.h"
#include "rewards/rewards_all_show_view.h"
#include "ui/ui_mgr.h"

void LeaveMagicHats(bool hasFireworks) {
    DataManager::Runtime().ShopOpenScene = TAPayScene::MainCoinStore;
    if (DataManager::Get<MagicHatModule>().Leave()) {
        ShowMagicPot(hasFireworks);
    } else {
        UIMgr::Instance->CloseAllPopView();
    }
}

void ShowMagicPot(bool hasFireworks, Action whenClosed) {
    const Ref<Node> popup = UIMgr::Instance->PopView("CollectRewards", PopType::CloseAll, PopupStyle::Bounce);
    const Ref<RewardsAllShowView> view = popup->Get<RewardsAllShowView>();
    view->SetIsShowRibbon(hasFireworks);
    view->ShowRewards(DataManager::Get<MagicHatModule>().AllRewards,
                      [] { DataManager::Get<MagicHatModule>().Claim(); });
    if (whenClosed) view->RegisterMainTaskCallBackEvent(std::move(whenClosed));
}
