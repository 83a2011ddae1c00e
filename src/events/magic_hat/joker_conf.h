// Config table of the magic hat event: the rewards and joker chance of each stage.
#pragma once
#include <vector>

#include "foundation/reward.h"
#include "foundation/tables/config_base.h"

struct JokerBase {
    int Id = 0;
    RewardList Rewards;
    std::vector<int> Price;
    std::vector<int> RandomBonus;  // a weight for each reward
    int JokerPro = 0;              // per mille
};

class JokerConf : public ConfigTable<int, JokerBase> {
public:
    std::string GetName() const override;
    std::vector<int> GetJokerProNums() const;  // per mille, by stage
};
