// The stages of the collect event, one table for each kind of period. A total counts from the start of the period.
#pragma once
#include <vector>

#include "foundation/reward.h"
#include "foundation/tables/config_base.h"

struct CollectBaseConf {
    int Level = 0;
    int TotalCollect = 0;
    int CollectNum = 0;  // more than the stage before it
    RewardList Reward;
};

class CollectAwardConf : public ConfigTable<int, CollectBaseConf> {
public:
    std::string GetName() const override;

    int GetMaxTotalCollect() const;
    int CollectCompleteLevel(int total) const;                             // stages that are done
    const CollectBaseConf* GetCollectConfByTotalNum(int total) const;      // the one under way, at the end the last
    const CollectBaseConf* GetLastCollectConfByTotalNum(int total) const;  // the last one done, or null
    int GetLastTotalCollect(int total) const;                              // at which the one under way began
    const RewardList& ReturnRewards(int level) const;
};

class CollectDropConf : public CollectAwardConf {
public:
    std::string GetName() const override;
};
