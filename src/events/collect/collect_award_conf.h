// Stage tables of the collect event, one for tomatoes and one for juice. A `total` counts from the start of the period.
#pragma once
#include "foundation/reward.h"
#include "foundation/tables/config_base.h"

struct CollectBaseConf {
    int Level = 0;
    int TotalCollect = 0;
    int CollectNum = 0;  // items needed on top of the previous stage
    RewardList Reward;
};

class CollectAwardConf : public ConfigTable<int, CollectBaseConf> {
public:
    std::string GetName() const override;

    int GetMaxTotalCollect() const;
    int CollectCompleteLevel(int total) const;                             // number of completed stages
    const CollectBaseConf* GetCollectConfByTotalNum(int total) const;      // stage in progress, or the final one
    const CollectBaseConf* GetLastCollectConfByTotalNum(int total) const;  // last completed stage, or null
    int GetLastTotalCollect(int total) const;                              // total at the current stage's start
    const RewardList& ReturnRewards(int level) const;
};

class CollectDropConf : public CollectAwardConf {
public:
    std::string GetName() const override;
};
