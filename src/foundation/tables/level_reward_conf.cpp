#include "foundation/tables/level_reward_conf.h"

#include "foundation/tables/config_rows.h"

template class ConfigTable<HardType, LevelRewardBase>;

std::string LevelRewardConf::GetName() const {
    return "LevelRewards";
}
