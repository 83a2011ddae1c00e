#include "events/magic_hat/collect_pot.h"

#include "events/magic_hat/magic_hat_module.h"
#include "foundation/data_manager.h"
#include "rewards/rewards_all_show_view.h"
#include "ui/ui_mgr.h"

void CollectMagicPot(bool hasFireworks, Action whenClosed) {
    const auto claim = [] { DataManager::Get<MagicHatModule>().Claim(); };
    const Ref<Node> popup = UIMgr::Instance->PopView("CollectRewards", PopType::CloseAll, PopupStyle::Bounce);
    if (!popup) {
        claim();
        whenClosed();
        return;
    }
    const Ref<RewardsAllShowView> view = popup->Get<RewardsAllShowView>();
    view->isShowRibbon = hasFireworks;
    view->ShowRewards(DataManager::Get<MagicHatModule>().AllRewards, claim);
    if (whenClosed) view->RegisterMainTaskCallBackEvent(whenClosed);
}
