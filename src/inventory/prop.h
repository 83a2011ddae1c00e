// An item stack: an entry of the inventory or of a reward list.
#pragma once
#include "foundation/reward.h"
#include "foundation/saves/unix_time.h"

struct Prop {
    PropID Id{};
    int Num = 0;           // for timed items in rewards: seconds
    UnixTime CdStartTime;  // between these a timed item in the inventory is active
    UnixTime CdEndTime;
};

inline RewardList ToRewards(std::span<const Prop> props) {
    RewardList rewards;
    for (const Prop& prop : props) rewards.push_back({prop.Id, prop.Num});
    return rewards;
}
