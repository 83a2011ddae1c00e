#include "events/magic_hat/magic_hat_rewards_module.h"

#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<MagicHatRewardsModule> Registered;

}  // namespace

std::string MagicHatRewardsModule::GetKey() const {
    return "magicHatRewardinfo";
}

void MagicHatRewardsModule::AddReward(PropID id, int num) {
    RewardDic[id] += num;
    Save();
}

void MagicHatRewardsModule::ClearRewards() {
    RewardDic.clear();
    Save();
}

std::vector<int> MagicHatRewardsModule::ToList() const {
    std::vector<int> list;
    for (const auto& [id, num] : RewardDic) {
        if (num != 0) list.insert(list.end(), {int(id), num});
    }
    return list;
}

Value MagicHatRewardsModule::Write() const {
    return WriteRecord(RewardDic);
}

std::string MagicHatRewardsModule::Read(const Value& from) {
    return ReadRecord(from, RewardDic);
}
