#pragma once
#include "engine/base/ordered_map.h"
#include "foundation/prop_id.h"
#include "foundation/saves/json_encrypt_data.h"

// The pot of the present magic hat run.
class MagicHatRewardsModule : public JsonEncryptData {
public:
    std::string GetKey() const override;
    void InitDefaultData() override { RewardDic.clear(); }

    static MagicHatRewardsModule& Get();
    void SaveRewardsInDic();  // adds the reward of the run's present level
    void SaveFinishRewards(PropID propID, int num);
    void ClearRewards();
    int ReturnRewardValue(PropID propID) const;
    int ReturnDicCount() const { return int(RewardDic.size()); }

    OrderedMap<PropID, int> RewardDic;  // in the order in which the items were won first

protected:
    Value Write() const override;
    std::string Read(const Value& from) override;
};
