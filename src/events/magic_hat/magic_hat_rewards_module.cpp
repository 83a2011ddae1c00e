#include "events/magic_hat/magic_hat_rewards_module.h"

#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<MagicHatRewardsModule> Registered;

}  // namespace

std::string MagicHatRewardsModule::GetKey() const {
    return "magicHatRewardinfo";
}

Value MagicHatRewardsModule::Write() const {
    return WriteRecord(RewardDic);
}

std::string MagicHatRewardsModule::Read(const Value& from) {
    return ReadRecord(from, RewardDic);
}
