#include "events/magic_hat/magic_hat_helper.h"

#include "core/log_help.h"
#include "core/random_helper.h"
#include "events/magic_hat/joker_conf.h"
#include "events/magic_hat/magic_hat_module.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/tables/config_mgr.h"

namespace {

constexpr std::array LastLevels = {5, 10, 15, 20, MagicHatModule::LastLevel};  // of the stages
constexpr int SafeLevels = 3, Hats = 4;

// Null unless the row can fill all hats.
const JokerBase* RowOfStage(int stage) {
    const JokerBase* row = ConfigMgr::Get<JokerConf>().Find(stage);
    const bool isComplete = row && row->Rewards.size() >= row->RandomBonus.size() &&
                            std::ranges::count_if(row->RandomBonus, [](int weight) { return weight > 0; }) >= Hats;
    return isComplete ? row : nullptr;
}

const JokerBase* RowOf(int magicHatLevel) {
    return RowOfStage(MagicHatHelper::ReturnRewardLevel(magicHatLevel));
}

RewardList Draw(int magicHatLevel, int count, int excluded = -1) {
    RewardList drawn;
    const JokerBase* row = RowOf(magicHatLevel);
    if (!row) return drawn;
    std::vector<int> weights = row->RandomBonus;
    if (size_t(excluded) < weights.size()) weights[size_t(excluded)] = 0;
    for (const int entry : RandomHelper::RandomByArrayNof(RewardRandom(), count, std::move(weights))) {
        drawn.push_back(row->Rewards[size_t(entry)]);
    }
    return drawn;
}

}  // namespace

int MagicHatHelper::ReturnRewardLevel(int magicHatLevel) {
    return int(std::ranges::lower_bound(LastLevels, magicHatLevel) - LastLevels.begin()) + 1;
}

bool MagicHatHelper::IsInNewStage() {
    const int level = MagicHats().MagicHatLevel;
    return level > 1 && level <= LastLevels.back() && ReturnRewardLevel(level) != ReturnRewardLevel(level - 1);
}

bool MagicHatHelper::IsInGameCurProp() {
    const PropID item = PropID(MagicHats().CurRewards[0]);
    return item == PropID::RocketGun || item == PropID::RainbowBall || item == PropID::Whirlwind;
}

std::vector<int> MagicHatHelper::ReturnFireBaseJokerPro() {
    return FireBaseHelper::Instance().GetArrayValue(RemoteGameInfo::JokerRandomBonus);
}

bool MagicHatHelper::IsOpenJoker(int magicHatLevel, const std::vector<int>& jokerProNums) {
    if (magicHatLevel <= SafeLevels) return false;
    const std::vector<int> remote = ReturnFireBaseJokerPro();
    const std::vector<int>& chances = remote.size() == LastLevels.size() ? remote : jokerProNums;
    const size_t stage = size_t(ReturnRewardLevel(magicHatLevel));
    return stage <= chances.size() && RewardRandom().Below(1000) < chances[stage - 1];
}

bool MagicHatHelper::HasRewards() {
    for (int stage = 1; stage <= int(LastLevels.size()); stage++) {
        if (RowOfStage(stage)) continue;
        LogHelp::LogError(LogLabel::MagicHat, "stage {} has too few rewards", stage);
        return false;
    }
    return true;
}

int MagicHatHelper::GetRandomRewards(int magicHatLevel) {
    const JokerBase* row = RowOf(magicHatLevel);
    if (!row) return 0;
    const int entry = RandomHelper::RandomByArray(RewardRandom(), row->RandomBonus);
    LogHelp::LogDebug(LogLabel::MagicHat, "ResultID:{}", entry);
    return entry;
}

RewardList MagicHatHelper::GetRewardsByNum(int magicHatLevel, int rewardId) {
    const JokerBase* row = RowOf(magicHatLevel);
    if (!row || size_t(rewardId) >= row->RandomBonus.size()) return {};
    return {row->Rewards[size_t(rewardId)]};
}

RewardList MagicHatHelper::GetThreeRewardExcludeX(int magicHatLevel, int rewardId) {
    return Draw(magicHatLevel, 3, rewardId);
}

RewardList MagicHatHelper::GetRandomThreeRewards(int magicHatLevel) {
    return Draw(magicHatLevel, 3);
}

RewardList MagicHatHelper::GetRandomFourRewards(int magicHatLevel) {
    return Draw(magicHatLevel, 4);
}
