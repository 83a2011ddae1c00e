// Table of the garden's boxes: their cost in keys and their contents.
#pragma once
#include "foundation/reward.h"
#include "foundation/tables/config_base.h"

struct BoxContents : RewardList {};  // unlike other reward lists, one of odd length only loses its last number
bool ReadValue(const Value& from, BoxContents& to);

struct TreasureGiftBaseConf {
    int Id = 0;
    int KeyNum = 0;  // needed to open the box
    BoxContents Rewards;
    BoxContents RandomBonus;  // candidates for the random contents of boxes after the 17th
};

class TreasureGiftConf : public ConfigTable<int, TreasureGiftBaseConf> {
public:
    std::string GetName() const override;
    int ReturnNeedKey(int level) const;
};
