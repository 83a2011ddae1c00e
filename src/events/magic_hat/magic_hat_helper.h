// Stages, joker chances and reward draws of the magic hats. Reward lists are flat: item, count, item, count.
#pragma once
#include <array>
#include <vector>

#include "foundation/reward.h"

namespace MagicHatHelper {

int ReturnRewardLevel(int magicHatLevel);  // its stage: 1 to 5, and 6 beyond the last level
bool IsInNewStage();                       // the run's level is the first of a stage other than the first
bool IsInGameCurProp();                    // the level's reward is a booster that is used within levels

std::vector<int> ReturnFireBaseJokerPro();  // per mille, by stage
bool IsOpenJoker(int magicHatLevel, const std::vector<int>& jokerProNums);
constexpr std::array<int, 5> GetReplayNums() {  // the game's prices come from the global settings
    return {1000, 1000, 2000, 4000, 5000};
}

bool HasRewards();  // the table has enough for every stage; logs an error otherwise
// Beyond the last level these give entry 0 and empty lists. The entries of one list differ.
int GetRandomRewards(int magicHatLevel);  // an entry of the stage's row
RewardList GetRewardsByNum(int magicHatLevel, int rewardId);
RewardList GetThreeRewardExcludeX(int magicHatLevel, int rewardId);
RewardList GetRandomThreeRewards(int magicHatLevel);
RewardList GetRandomFourRewards(int magicHatLevel);

}  // namespace MagicHatHelper
