// What a won level gives, by its difficulty. Not used by the game, which asks ConfigMgr::GetAdditionalValue.
#pragma once
#include "foundation/tables/config_base.h"
#include "foundation/tables/level_conf.h"

struct LevelRewardBase {
    ::HardType HardType{};
    int Star = 0, Key = 0, BaseGold = 0;
};

class LevelRewardConf : public ConfigTable<HardType, LevelRewardBase> {
public:
    std::string GetName() const override;
    int Count() const { return int(Rows().size()); }
    const LevelRewardBase* GetRewardConf(HardType type) const { return Find(type); }
    int GetBaseGold(HardType type) const { return Find(type) ? Find(type)->BaseGold : 0; }
    int GetStar(HardType type) const { return Find(type) ? Find(type)->Star : 0; }
};
