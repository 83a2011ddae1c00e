#include "foundation/reward.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/data/records.h"

RewardList ParseRewards(std::span<const int> flat) {
    RewardList rewards;
    if (flat.size() % 2) {
        LogError("AddRewards format error!");
        return rewards;
    }
    for (size_t i = 0; i < flat.size(); i += 2) rewards.push_back({PropID(flat[i]), flat[i + 1]});
    return rewards;
}

bool ReadValue(const Value& from, RewardList& to) {
    std::vector<int> flat;
    if (!ReadRecord(from, flat).empty()) return false;
    to = ParseRewards(flat);
    return true;
}

RewardList MergeRewards(std::span<const Reward> first, std::span<const Reward> second) {
    RewardList merged;
    for (const std::span<const Reward> rewards : {first, second}) {
        for (const Reward& reward : rewards) {
            const auto known = std::ranges::find(merged, reward.id, &Reward::id);
            if (known == merged.end()) {
                merged.push_back(reward);
            } else {
                known->count += reward.count;
            }
        }
    }
    return merged;
}
