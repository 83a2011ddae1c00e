// Table of the garden's boxes: their cost in keys and their contents.
#pragma once
#include <vector>

#include "foundation/reward.h"
#include "foundation/tables/config_base.h"

struct TreasureGiftBaseConf {
    int Id = 0;
    int KeyNum = 0;  // needed to open the box
    RewardList Rewards;
    RewardList RandomBonus;  // candidates for the random contents of boxes after the 17th
};

class TreasureGiftConf : public ConfigTable<int, TreasureGiftBaseConf> {
public:
    std::string GetName() const override;
    int ReturnNeedKey(int level) const;
};
