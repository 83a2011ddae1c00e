// A reward is an item and its count. Files store lists of them flat: item, count, item, count.
#pragma once
#include <span>
#include <vector>

#include "foundation/prop_id.h"

class Value;

struct Reward {
    PropID id{};
    int count = 0;  // seconds for a timed item, the outfit's number for RoleClothes
    bool operator==(const Reward&) const = default;
};
using RewardList = std::vector<Reward>;

// Converts a flat list. One of odd length logs an error and gives no rewards.
RewardList ParseRewards(std::span<const int> flat);
bool ReadValue(const Value& from, RewardList& to);

// Adds up equal items, in the order of their first appearance.
RewardList MergeRewards(std::span<const Reward> first, std::span<const Reward> second = {});
