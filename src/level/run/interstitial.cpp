/*
 * Ends a level by either showing an interstitial ad or going straight on. Users who have recharged
 * and levels still under the lock skip both the ad and the counting. Otherwise a level with no ad
 * due adds its weight through `count`.
 */
#include "level/run/interstitial.h"

#include "core/coroutine_help.h"
#include "foundation/neighbours.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/saves/user_module.h"
#include "services/ads/ad_manager.h"
#include "ui/settings/praise_helper.h"

namespace {

void TryShowAds(void (*goOn)()) {
    if (PraiseHelper::IsLevelPassReview(User().Level) || !AdManager::Instance().ShowInterstitial(true)) return goOn();
    // Reached only when the ad manager accepted the ad; after a refusal the weight gathered so far
    // is kept.
    Runtime().ResetInterstitialWeight();
    CoroutineHelp::Instance->PerformCallBack(goOn, 0.1);
}

}  // namespace

void ShowInterstitial(void (RuntimeData::*count)(int level), void (*goOn)()) {
    constexpr int TreasureWeight = 301;
    RuntimeData& runtime = Runtime();
    const UserModule& user = User();
    if (user.HasRecharge || RuntimeData::InterstitialIsLock(user.Level)) return goOn();
    if (runtime.CanShowInterstitial()) return TryShowAds(goOn);
    (runtime.*count)(Neighbours::isInGarden() ? TreasureWeight : user.Level);
    goOn();
}
