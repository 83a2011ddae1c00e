#include "level/interstitial.h"

#include "core/coroutine_help.h"
#include "foundation/data_manager.h"
#include "foundation/neighbours.h"
#include "foundation/user_module.h"
#include "ui/praise_helper.h"

void ShowInterstitial(void (RuntimeData::*count)(int level), void (*goOn)()) {
    constexpr int TreasureWeight = 301;
    RuntimeData& run = DataManager::Runtime();
    const UserModule& user = DataManager::Get<UserModule>();
    if (user.HasRecharge || RuntimeData::InterstitialIsLock(user.Level)) return goOn();
    if (!run.CanShowInterstitial()) {
        (run.*count)(AskNeighbours().isInGarden() ? TreasureWeight : user.Level);
        return goOn();
    }
    if (PraiseHelper::IsLevelPassReview(user.Level) || !AskNeighbours().showInterstitial()) return goOn();
    run.ResetInterstitialWeight();
    CoroutineHelp::Instance->PerformCallBack(goOn, 0.1);
}
