#include "rewards/install.h"

#include "foundation/neighbours.h"
#include "rewards/area_effect.h"
#include "rewards/effect_mgr.h"
#include "rewards/got_rewards_effect.h"

void InstallRewards() {
    AskNeighbours().areRewardsFlying = [] {
        return (GotRewardsEffect::Instance && GotRewardsEffect::Instance->InPlaying()) ||
               (AreaEffect::Instance && AreaEffect::Instance->AreCoinsFlying());
    };
    AskNeighbours().flySpentItems = [](PropID item, int count, Ref<Node> from, Ref<Node> to) {
        EffectMgr& effects = *EffectMgr::Instance;
        return item == PropID::Star ? effects.PlayUseStar(from, to, count) : effects.PlayUse(from, to, count);
    };
}
