#include "rewards/install.h"

#include "foundation/neighbours.h"
#include "rewards/got_rewards_effect.h"

void InstallRewards() {
    AskNeighbours().areRewardsFlying = [] {
        return GotRewardsEffect::Instance && GotRewardsEffect::Instance->InPlaying();
    };
}
