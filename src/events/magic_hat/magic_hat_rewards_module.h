#pragma once
#include <vector>

#include "engine/base/ordered_map.h"
#include "foundation/json_encrypt_data.h"
#include "foundation/prop_id.h"

// The pot of the present magic hat run.
class MagicHatRewardsModule : public JsonEncryptData {
public:
    std::string GetKey() const override;
    void InitDefaultData() override { RewardDic.clear(); }

    void AddReward(PropID id, int num);
    void ClearRewards();
    std::vector<int> ToList() const;  // item, count, item, count

    OrderedMap<PropID, int> RewardDic;  // in the order in which the items were won first

protected:
    Value Write() const override;
    std::string Read(const Value& from) override;
};
