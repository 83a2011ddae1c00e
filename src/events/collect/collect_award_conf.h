// The stages of the collect event, one table for each kind of period.
#pragma once
#include <vector>

#include "foundation/config_base.h"

struct CollectBaseConf {
    int Level = 0;
    int TotalCollect = 0;  // counted from the start of the period
    int CollectNum = 0;    // more than the stage before it
    std::vector<int> Reward;
};

class CollectAwardConf : public ConfigTable<int, CollectBaseConf> {
public:
    std::string GetName() const override;
};

class CollectDropConf : public CollectAwardConf {
public:
    std::string GetName() const override;
};
