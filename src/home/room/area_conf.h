// The areas, from 1 up without a gap.
#pragma once
#include <vector>

#include "foundation/reward.h"
#include "foundation/tables/config_base.h"

struct AreaBaseConf {
    int Id = 0;
    std::string AreaName;      // the key of its text, without "^"
    std::string SmallImage;    // a small picture of it, restored
    std::string EmtpySmall;    // and not yet
    std::string ResourceName;  // what the keys of its room begin with
    RewardList CompletedRewards;
};

class AreaConf : public ConfigTable<int, AreaBaseConf> {
public:
    std::string GetName() const override;

    int Count() const { return int(Rows().size()); }  // also the id of the last one
    bool IsLastArea(int area) const { return !Find(area + 1); }
};
