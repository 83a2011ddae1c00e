/*
 * Ends a round and pays out its pot: when Leave() returns true the pot is listed, otherwise all
 * popups are closed.
 */
#include "events/magic_hat/magic_popups.h"

#include "events/magic_hat/magic_hat_module.h"
#include "foundation/saves/runtime_data.h"
#include "rewards/rewards_all_show_view.h"
#include "ui/popups/ui_mgr.h"

void CloseMagicHatWithReward(bool hasFireworks) {
    Runtime().ShopOpenScene = TAPayScene::MainCoinStore;
    if (MagicHats().Leave()) {
        ShowMagicPot(hasFireworks);
    } else {
        UIMgr::Instance->CloseAllPopView();
    }
}

void ShowMagicPot(bool hasFireworks, Action whenClosed) {
    const auto view = UIMgr::Instance->Open<RewardsAllShowView>("CollectRewards", PopType::CloseAll);
    // Without a list there is no closing to wait for, so the pot is claimed at once and whenClosed
    // is not called.
    if (!view) return MagicHats().Claim();
    view->SetIsShowRibbon(hasFireworks);
    view->ShowRewards(MagicHats().Pot(), [] { MagicHats().Claim(); });
    if (whenClosed) view->RegisterMainTaskCallBackEvent(std::move(whenClosed));
}
