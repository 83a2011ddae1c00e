// Saved pot of the magic hat event: the rewards won so far in the current round.
#pragma once
#include "engine/base/ordered_map.h"
#include "foundation/prop_id.h"
#include "foundation/saves/json_encrypt_data.h"

class MagicHatRewardsModule : public JsonEncryptData {
public:
    std::string GetKey() const override;
    void Validate() override;
    void InitDefaultData() override { RewardDic.clear(); }

    void SaveRewardsInDic();  // adds the reward of the current level
    void SaveFinishRewards(PropID propID, int num);
    void ClearRewards();
    int ReturnRewardValue(PropID propID) const;
    int ReturnDicCount() const { return int(RewardDic.size()); }

    OrderedMap<PropID, int> RewardDic;  // in the order first won

protected:
    Value Write() const override;
    std::string Read(const Value& from) override;
};

MagicHatRewardsModule& MagicHatRewards();
