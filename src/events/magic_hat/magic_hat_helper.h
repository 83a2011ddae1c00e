// Stages, joker chances and random reward draws of the magic hat event.
#pragma once
#include <array>
#include <vector>

#include "foundation/reward.h"

namespace MagicHatHelper {

int ReturnRewardLevel(int magicHatLevel);  // its stage: 1 to 5, and 6 beyond the last level
bool IsInNewStage();                       // the current level starts a stage other than the first
bool IsInGameCurProp();                    // the level's reward is a booster that is used within levels

std::vector<int> ReturnFireBaseJokerPro();  // per mille, by stage
bool IsOpenJoker(int magicHatLevel, const std::vector<int>& jokerProNums);

bool HasRewards();  // the table has enough for every stage; logs an error otherwise
// Beyond the last level these return index 0 or an empty list. A list never repeats an entry.
int GetRandomRewards(int magicHatLevel);  // returns an index into the stage's rewards
RewardList GetRewardsByNum(int magicHatLevel, int rewardId);
RewardList GetThreeRewardExcludeX(int magicHatLevel, int rewardId);
RewardList GetRandomThreeRewards(int magicHatLevel);

// Not called by the game
constexpr std::array<int, 5> GetReplayNums() {  // the prices actually charged come from GlobalConf
    return {1000, 1000, 2000, 4000, 5000};
}
RewardList GetRandomFourRewards(int magicHatLevel);

}  // namespace MagicHatHelper
