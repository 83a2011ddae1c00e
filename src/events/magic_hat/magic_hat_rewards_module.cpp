#include "events/magic_hat/magic_hat_rewards_module.h"

#include "events/magic_hat/magic_hat_module.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/tables/global_config.h"

namespace {

const RegisterRecord<MagicHatRewardsModule> MagicHatRewardsModuleRecord(RecordOwner::Player, 12);

}  // namespace

std::string MagicHatRewardsModule::GetKey() const {
    return GlobalConfig::MagicHatRewardDBName;
}

void MagicHatRewardsModule::Validate() {
    for (auto& [id, num] : RewardDic) {
        DropExtremesIn(num);
        Limit(num, 0);
    }
}

MagicHatRewardsModule& MagicHatRewards() {
    return DataManager::Get<MagicHatRewardsModule>();
}

void MagicHatRewardsModule::SaveRewardsInDic() {
    const auto [id, num] = MagicHats().CurRewards;
    SaveFinishRewards(PropID(id), num);
}

void MagicHatRewardsModule::SaveFinishRewards(PropID propID, int num) {
    RewardDic[propID] += num;
    Save();
}

void MagicHatRewardsModule::ClearRewards() {
    RewardDic.clear();
    Save();
}

int MagicHatRewardsModule::ReturnRewardValue(PropID propID) const {
    const int* num = RewardDic.Find(propID);
    return num ? *num : 0;
}

Value MagicHatRewardsModule::Write() const {
    return WriteRecord(RewardDic);
}

std::string MagicHatRewardsModule::Read(const Value& from) {
    return ReadRecord(from, RewardDic);
}
