#include "events/magic_hat/magic_hat_helper.h"

#include <array>

#include "core/log_help.h"
#include "core/random_helper.h"
#include "events/magic_hat/joker_conf.h"
#include "foundation/config_mgr.h"
#include "foundation/fire_base_helper.h"

namespace {

constexpr std::array LastLevels = {5, 10, 15, 20, 30};  // of the stages
constexpr int SafeLevels = 3, Hats = 4;

bool IsComplete(const JokerBase* row) {
    return row && row->Rewards.size() >= 2 * row->RandomBonus.size() &&
           std::ranges::count_if(row->RandomBonus, [](int weight) { return weight > 0; }) >= Hats;
}

}  // namespace

int MagicHatHelper::ReturnRewardLevel(int magicHatLevel) {
    return int(std::ranges::lower_bound(LastLevels, magicHatLevel) - LastLevels.begin()) + 1;
}

bool MagicHatHelper::IsInNewStage(int magicHatLevel) {
    return magicHatLevel <= LastLevels.back() &&
           ReturnRewardLevel(magicHatLevel) != ReturnRewardLevel(magicHatLevel - 1);
}

bool MagicHatHelper::IsOpenJoker(int magicHatLevel) {
    if (magicHatLevel <= SafeLevels) return false;
    std::vector<int> chances = FireBaseHelper::Instance().GetArrayValue(RemoteGameInfo::JokerRandomBonus);
    if (chances.size() != LastLevels.size()) chances = ConfigMgr::Get<JokerConf>().GetJokerProNums();
    const size_t stage = size_t(ReturnRewardLevel(magicHatLevel));
    return stage <= chances.size() && RewardRandom().Below(1000) < chances[stage - 1];
}

bool MagicHatHelper::HasRewards() {
    for (int stage = 1; stage <= int(LastLevels.size()); stage++) {
        if (IsComplete(ConfigMgr::Get<JokerConf>().Find(stage))) continue;
        LogHelp::LogError(LogLabel::MagicHat, "stage {} has too few rewards", stage);
        return false;
    }
    return true;
}

std::vector<int> MagicHatHelper::DrawRewards(int magicHatLevel, int count) {
    std::vector<int> drawn;
    const JokerBase* row = ConfigMgr::Get<JokerConf>().Find(ReturnRewardLevel(magicHatLevel));
    if (!IsComplete(row)) return drawn;
    for (const int place : RandomHelper::RandomByArrayNof(RewardRandom(), count, row->RandomBonus)) {
        drawn.insert(drawn.end(), {row->Rewards[size_t(2 * place)], row->Rewards[size_t(2 * place + 1)]});
    }
    return drawn;
}
