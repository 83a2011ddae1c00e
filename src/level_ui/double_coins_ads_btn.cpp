#include "level_ui/double_coins_ads_btn.h"

#include "engine/base/random.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "foundation/analytics/ta_manager.h"
#include "inventory/prop_module.h"
#include "level/run/game_data_mgr.h"
#include "services/ads/ad_manager.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<DoubleCoinsAdsBtn> DoubleCoinsAdsBtnClass("DoubleCoinsAdsBtn");
const Operation<DoubleCoinsAdsBtn> RandgeMultiple("RandgeMultiple", &DoubleCoinsAdsBtn::RandgeMultiple);

// A tap outside the settlement popup must not close it while a video is starting.
void KeepPopupOpen(bool keep) {
    const Ref<BaseView> view = UIMgr::Instance->GetTopView();
    if (!view) return;
    if (keep) {
        view->StopRaycast();
    } else {
        view->AllowRaycast();
    }
}

// Returns what the coins have become.
int MultiplyCoins(int won) {
    const int total = won * RewardRandom().Between(2, 6), more = total - won;
    GameDataMgr& attempt = GameDataMgr::Instance();
    const bool isOnWayHome = attempt.IsGameBack;  // where the level's coins fly to the counter
    if (isOnWayHome) attempt.RewardGoldNum += more;
    Inventory().Add(PropID::Gold, more, !isOnWayHome);
    TAManager::CoinsChanged({TACoinBonus::DoubleCoins, more});
    return total;
}

}  // namespace

void DoubleCoinsAdsBtn::OnEnable() {
    WatchAdsBtn::OnEnable();
    AdManager::Instance().AddListener(AdListenerType::UMPConsentDidObtain, {this, &DoubleCoinsAdsBtn::OnResetStatus});
}

void DoubleCoinsAdsBtn::OnDisable() {
    WatchAdsBtn::OnDisable();
    AdManager::Instance().RemoveListener(AdListenerType::UMPConsentDidObtain,
                                         {this, &DoubleCoinsAdsBtn::OnResetStatus});
}

void DoubleCoinsAdsBtn::RandgeMultiple() {
    for (const Ref<Node>& each : _preview->Children()) each->SetOn(each->Name() == "x1");
}

void DoubleCoinsAdsBtn::OnWatchClicked() {
    if (!_pendingTap) _pendingTap = Run(WatchAfterPause());
}

Routine DoubleCoinsAdsBtn::WatchAfterPause() {
    KeepPopupOpen(true);
    co_await Seconds(0.5);
    const Ref<BaseView> popup = node->GetAbove<BaseView>();
    if (popup && popup->IsFreeze()) co_return;  // the player has tapped "Continue" meanwhile
    WatchAdsBtn::OnWatchClicked();
}

void DoubleCoinsAdsBtn::OnWatchCompleted() {
    KeepPopupOpen(false);
    const int won = GameDataMgr::Instance().RewardGoldNum;
    _settlementView.ShowCoinDouble(won, MultiplyCoins(won));
    CountVideo(TAVideoAdScene::DoubleCoins);
    WatchAdsBtn::OnWatchCompleted();
}

Action DoubleCoinsAdsBtn::RewardWithoutWatcher() {
    return [won = GameDataMgr::Instance().RewardGoldNum] {
        MultiplyCoins(won);
        CountVideo(FreeVideo::DoubleCoins, TAVideoAdScene::DoubleCoins);
    };
}

void DoubleCoinsAdsBtn::OnWatchCancel() {
    KeepPopupOpen(false);
    _settlementView.CancelAdsSplashView();
    WatchAdsBtn::OnWatchCancel();
}

void DoubleCoinsAdsBtn::OnWatchFail() {
    KeepPopupOpen(false);
    WatchAdsBtn::OnWatchFail();
}
