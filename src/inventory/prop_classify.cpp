#include "inventory/prop_classify.h"

PropClassify::PropClassify(std::span<const Reward> rewards) {
    for (const auto& [id, count] : rewards) Add({id, count});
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
