#include "foundation/tables/level_conf.h"

#include <algorithm>

#include "engine/base/random.h"
#include "foundation/tables/global_config.h"

namespace {

const ButtonLinkConf* LinkOf(const LevelConf& level, int index) {
    const auto& links = level.ButtonLinkConf;
    const auto found = std::ranges::find_if(links, [&](auto& link) { return std::ranges::count(link.Indexs, index); });
    return found == links.end() ? nullptr : &*found;
}

}  // namespace

int LevelConf::GetGiftBallPoolId(int index) const {
    const auto found =
        std::ranges::find_if(GiftBallPools, [&](auto& pool) { return std::ranges::count(pool.BallIds, index); });
    return found == GiftBallPools.end() ? 0 : int(found - GiftBallPools.begin());
}

int LevelConf::GiftBallRandom(int index) const {
    const auto draw = [](const auto& ids) { return ids[size_t(BoardRandom().Below(int(ids.size())))]; };
    const size_t pool = size_t(GetGiftBallPoolId(index));
    if (pool >= GiftBallPools.size() || GiftBallPools[pool].Ids.empty()) return draw(GlobalConfig::SkillBallIds);
    return draw(GiftBallPools[pool].Ids);
}

int LevelConf::GetLinkIdByIndex(int index) const {
    const auto* link = LinkOf(*this, index);
    return link ? link->LinkId : 0;
}

const std::vector<int>* LevelConf::GetLinkListByIndex(int index) const {
    const auto* link = LinkOf(*this, index);
    return link ? &link->Indexs : nullptr;
}

bool LevelConf::IsHaveSkill(SkillType skill) const {
    return (int(BaseSkill) & int(skill)) == int(skill);
}

void LevelConf::Reset() {
    BallList.assign(DefBallCount, DefBallId);
}

void LevelConf::AddGiftBall(int ballId, int poolId) {
    if (poolId == 0 && GiftBallPools.empty()) GiftBallPools.push_back({.BallIds = {ballId}});
}

void LevelConf::UpdateBulletNum(int count) {
    BallList.resize(size_t(count < 1 ? DefBallCount : count), DefBallId);
}
