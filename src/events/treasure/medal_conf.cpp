/*
 * Names the medal table and reads a level's gold as the count of its first reward, so the order
 * within a row matters.
 */
#include "events/treasure/medal_conf.h"

#include "foundation/tables/config_rows.h"

std::string MedalConf::GetName() const {
    return "MedalConf";
}

int MedalConf::ReturnGoldNumInReawrd(int level) const {
    const MedalBaseConf* row = Find(level);
    return row && !row->Rewards.empty() ? row->Rewards[0].count : 0;
}
