#include "events/magic_hat/magic_popups.h"

#include "events/magic_hat/magic_hat_module.h"
#include "foundation/saves/data_manager.h"
#include "rewards/rewards_all_show_view.h"
#include "ui/popups/ui_mgr.h"

void CloseMagicHatWithReward(bool hasFireworks) {
    DataManager::Runtime().ShopOpenScene = TAPayScene::MainCoinStore;
    if (MagicHatModule::Get().Leave()) {
        ShowMagicPot(hasFireworks);
    } else {
        UIMgr::Instance->CloseAllPopView();
    }
}

void ShowMagicPot(bool hasFireworks, Action whenClosed) {
    const Ref<Node> popup = UIMgr::Instance->PopView("CollectRewards", PopType::CloseAll, PopupStyle::Bounce);
    const Ref<RewardsAllShowView> view = popup->Get<RewardsAllShowView>();
    view->SetIsShowRibbon(hasFireworks);
    view->ShowRewards(MagicHatModule::Get().Pot(), [] { MagicHatModule::Get().Claim(); });
    if (whenClosed) view->RegisterMainTaskCallBackEvent(std::move(whenClosed));
}
