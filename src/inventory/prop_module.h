// The inventory, a saved record. Grant a reward here first and animate it afterwards.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/ordered_map.h"
#include "foundation/reward.h"
#include "foundation/saves/json_encrypt_data.h"
#include "inventory/prop.h"

class PropModule : public JsonEncryptData {
public:
    std::string GetKey() const override;
    void Validate() override;

    int GetPropNum(PropID id) const;
    bool IsEnough(PropID id, int num) const { return GetPropNum(id) >= num; }
    bool HaveReturnBall() const { return GetPropNum(PropID::Moves) > 0; }

    // Returns the new count. For timed items and unlimited lives `num` is seconds, and it returns 0.
    int Add(PropID id, int num, bool hasNotify = false, bool needSave = true);
    // These return the amount of gold in `rewards`.
    int AddRewards(std::span<const Reward> rewards);
    int AddRewardsByProps(const std::vector<Prop>& rewards);
    int AddPayCoins(int num);  // purchased gold; doesn't save
    void AddMedal(int num);
    static void AddInfiniteLife(int seconds);
    static int ReturnAttireCoinsNum(std::span<const Reward> rewards);
    static int ReturnAttireCoinsNum(const std::vector<Prop>& rewards);

    bool Sub(PropID id, int num);  // false when there are too few
    bool SubNoSave(PropID id, int num);

    static bool IsCdPropItem(PropID id);  // a timed item
    void AddInfiniteItem(PropID id, int seconds);
    void SubInfiniteItem(PropID id, int seconds);  // for the developer panel
    bool HasInfiniteItem(PropID id);
    int64_t GetInfiniteItemTime(PropID id);  // seconds left

protected:
    Value Write() const override;
    std::string Read(const Value& from) override;
    std::string_view DecodeErrorPrefix() const override { return "PropModule.decode:"; }

private:
    Prop& Entry(PropID id);

    OrderedMap<PropID, Prop> _dicProps;  // used-up items stay, with a count of 0
};

PropModule& Inventory();
