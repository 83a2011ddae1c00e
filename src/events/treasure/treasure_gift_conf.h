#pragma once
#include <vector>

#include "foundation/reward.h"
#include "foundation/tables/config_base.h"

struct TreasureGiftBaseConf {
    int Id = 0;
    int KeyNum = 0;  // needed to open the box
    RewardList Rewards;
    RewardList RandomBonus;  // to draw from, in the boxes behind the 17th
};

class TreasureGiftConf : public ConfigTable<int, TreasureGiftBaseConf> {
public:
    std::string GetName() const override;
    int ReturnNeedKey(int level) const;
};
