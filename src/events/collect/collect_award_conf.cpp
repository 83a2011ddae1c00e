/*
 * Turns a running total into stages by counting the rows whose TotalCollect it has reached. That
 * count serves as the key of the last completed stage and one more is the stage in progress, so
 * the rows must be numbered from 1 without gaps.
 */
#include "events/collect/collect_award_conf.h"

#include <algorithm>

#include "foundation/tables/config_rows.h"

std::string CollectAwardConf::GetName() const {
    return "CollectAwardConf";
}

std::string CollectDropConf::GetName() const {
    return "CollectDropConf";
}

int CollectAwardConf::GetMaxTotalCollect() const {
    int most = 0;
    for (const auto& [level, stage] : Rows()) most = std::max(most, stage.TotalCollect);
    return most;
}

// A total that equals a stage's end completes it: with stages ending at 10 and 30, a total of 29
// gives 1 and 30 gives 2.
int CollectAwardConf::CollectCompleteLevel(int total) const {
    int done = 0;
    for (const auto& [level, stage] : Rows()) done += stage.TotalCollect <= total;
    return done;
}

const CollectBaseConf* CollectAwardConf::GetCollectConfByTotalNum(int total) const {
    return Find(std::min(CollectCompleteLevel(total) + 1, int(Rows().size())));
}

const CollectBaseConf* CollectAwardConf::GetLastCollectConfByTotalNum(int total) const {
    return Find(CollectCompleteLevel(total));
}

int CollectAwardConf::GetLastTotalCollect(int total) const {
    const CollectBaseConf* last = GetLastCollectConfByTotalNum(total);
    return last ? last->TotalCollect : 0;
}

const RewardList& CollectAwardConf::ReturnRewards(int level) const {
    static const RewardList none;
    const CollectBaseConf* stage = Find(std::min(level, int(Rows().size())));
    return stage ? stage->Reward : none;
}
