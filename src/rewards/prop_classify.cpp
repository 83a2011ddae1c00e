#include "rewards/prop_classify.h"

#include "engine/base/ordered_map.h"

PropClassify::PropClassify(std::span<const int> rewards) {
    for (size_t i = 0; i + 1 < rewards.size(); i += 2) Add({PropID(rewards[i]), rewards[i + 1]});
}

PropClassify::PropClassify(const std::vector<Prop>& rewards) {
    for (const Prop& reward : rewards) Add(reward);
}

void PropClassify::Add(const Prop& reward) {
    if (reward.Id == PropID::Gold) {
        CoinsCount = reward.Num;
    } else if (reward.Id == PropID::InfiniteLife) {
        UnlimitedLifeTime = reward.Num;
    } else {
        Props.push_back(reward);
    }
}

std::vector<int> MergeRewards(std::span<const int> first, std::span<const int> second) {
    OrderedMap<int, int> counts;
    for (const std::span<const int> rewards : {first, second}) {
        for (size_t i = 0; i + 1 < rewards.size(); i += 2) counts[rewards[i]] += rewards[i + 1];
    }
    std::vector<int> all;
    for (const auto& [item, count] : counts) all.insert(all.end(), {item, count});
    return all;
}
