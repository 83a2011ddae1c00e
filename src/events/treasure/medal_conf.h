// Table of the garden's medal levels: their cost in medals and their gold reward.
#pragma once
#include "foundation/reward.h"
#include "foundation/tables/config_base.h"

struct MedalBaseConf {
    int Id = 0;
    int MedalNum = 0;  // needed to reach this level
    RewardList Rewards;
};

class MedalConf : public ConfigTable<int, MedalBaseConf> {
public:
    std::string GetName() const override;
    int ReturnGoldNumInReawrd(int level) const;  // 0 for an unknown level
};
