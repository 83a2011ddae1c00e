// Configuration table of the areas (rooms). Ids start at 1 and have no gaps.
#pragma once
#include <vector>

#include "foundation/reward.h"
#include "foundation/tables/config_base.h"

struct AreaBaseConf {
    int Id = 0;
    std::string AreaName;      // text key, without "^"
    std::string SmallImage;    // thumbnail of the finished room
    std::string EmtpySmall;    // thumbnail of the unfinished room
    std::string ResourceName;  // prefix of the room's asset keys
    RewardList CompletedRewards;
};

class AreaConf : public ConfigTable<int, AreaBaseConf> {
public:
    std::string GetName() const override;

    int Count() const { return int(Rows().size()); }  // also the id of the last one
    bool IsLastArea(int area) const { return !Find(area + 1); }
};
