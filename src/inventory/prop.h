// An item stack: an entry of the inventory or of a reward list.
#pragma once
#include <cstdint>

#include "foundation/reward.h"

struct Prop {
    PropID Id{};
    int Num = 0;              // for timed items in rewards: seconds
    int64_t CdStartTime = 0;  // Unix seconds between which a timed item in the inventory is active
    int64_t CdEndTime = 0;
};

inline RewardList ToRewards(std::span<const Prop> props) {
    RewardList rewards;
    for (const Prop& prop : props) rewards.push_back({prop.Id, prop.Num});
    return rewards;
}
