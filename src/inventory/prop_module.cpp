#include "inventory/prop_module.h"

#include <algorithm>
#include <climits>

#include "core/event_bus.h"
#include "core/time_util.h"
#include "engine/base/log.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_config.h"

namespace {

const RegisterRecord<PropModule> PropModuleRecord(RecordOwner::Player, 4);

constexpr int MaxCoinsAtOnce = 300'000, MaxMoves = 10;

int SaturatingSum(int a, int b) {  // saturates instead of overflowing
    return int(std::clamp<int64_t>(int64_t(a) + b, INT_MIN, INT_MAX));
}

}  // namespace

std::string PropModule::GetKey() const {
    return GlobalConfig::PropDBName;
}

void PropModule::Validate() {
    for (auto& [id, entry] : _dicProps) {
        entry.Id = id;
        Limit(entry.Num, 0);
        DropExtremesIn(entry.CdStartTime);
        DropExtremesIn(entry.CdEndTime);
    }
}

Value PropModule::Write() const {
    return WriteRecord(_dicProps);
}

std::string PropModule::Read(const Value& from) {
    return ReadRecord(from, _dicProps);
}

Prop& PropModule::Entry(PropID id) {
    Prop& entry = _dicProps[id];
    entry.Id = id;
    return entry;
}

int PropModule::GetPropNum(PropID id) const {
    const Prop* entry = _dicProps.Find(id);
    return entry ? entry->Num : 0;
}

int PropModule::Add(PropID id, int num, bool hasNotify, bool needSave) {
    if (id == PropID::InfiniteLife) {
        AddInfiniteLife(num);
        return 0;
    }
    if (IsCdPropItem(id)) {
        AddInfiniteItem(id, num);
        return 0;
    }
    if (id == PropID::Gold && num > MaxCoinsAtOnce) {
        LogError("Add Coins Too Much! {}", num);
        return 0;
    }
    Prop& entry = Entry(id);
    entry.Num = SaturatingSum(entry.Num, num);
    if (id == PropID::Moves) entry.Num = std::min(entry.Num, MaxMoves);
    const int count = entry.Num;
    if (hasNotify) EnumEventIntParam::Dispatch(EventDefine::PropAdd, int(id));
    if (needSave) Save();
    return count;
}

int PropModule::AddRewards(std::span<const Reward> rewards) {
    int coins = 0;
    for (auto [id, count] : rewards) {
        if (id == PropID::RoleClothes) {
            User().AddClothes(count);
            continue;
        }
        if (id == PropID::HandfulGold) id = PropID::Gold;
        if (id == PropID::Gold) coins = SaturatingSum(coins, count);
        Add(id, count, false, false);
    }
    Save();
    return coins;
}

int PropModule::AddRewardsByProps(const std::vector<Prop>& rewards) {
    if (rewards.empty()) {
        LogError("AddRewards format error!");
        return 0;
    }
    int coins = 0;
    for (const Prop& reward : rewards) {
        if (reward.Id == PropID::Gold) coins = SaturatingSum(coins, reward.Num);
        Add(reward.Id, reward.Num, false, false);
    }
    Save();
    return coins;
}

int PropModule::AddPayCoins(int num) {
    Prop& gold = Entry(PropID::Gold);
    gold.Num = SaturatingSum(gold.Num, num);
    return gold.Num;
}

void PropModule::AddInfiniteLife(int seconds) {
    User().AddInfiniteTime(seconds);
}

void PropModule::AddMedal(int num) {
    Add(PropID::Medal, num);
    Runtime().AddRunMedal(num);
    Runtime().AddRunMedalInBtn(num);
}

int PropModule::ReturnAttireCoinsNum(std::span<const Reward> rewards) {
    int coins = 0;
    for (const auto& [id, count] : rewards) {
        if (id == PropID::AttireCoin) coins = SaturatingSum(coins, count);
    }
    return coins;
}

int PropModule::ReturnAttireCoinsNum(const std::vector<Prop>& rewards) {
    return ReturnAttireCoinsNum(ToRewards(rewards));
}

bool PropModule::Sub(PropID id, int num) {
    if (!SubNoSave(id, num)) return false;
    Save();
    return true;
}

bool PropModule::SubNoSave(PropID id, int num) {
    if (num < 1 || !IsEnough(id, num)) return false;
    Entry(id).Num -= num;
    EnumEventIntParam::Dispatch(EventDefine::PropUse, int(id));
    return true;
}

bool PropModule::IsCdPropItem(PropID id) {
    return id == PropID::InfiniteLife || (id >= PropID::InfiniteThreeBall && id <= PropID::DoubleReward);
}

void PropModule::AddInfiniteItem(PropID id, int seconds) {
    if (seconds <= 0 || !IsCdPropItem(id)) return;
    Prop& item = Entry(id);
    const int64_t now = TimeUtil::Now();
    if (item.CdStartTime <= now && now < item.CdEndTime) {
        item.CdEndTime += seconds;
    } else {
        item.CdStartTime = now;
        item.CdEndTime = now + seconds;
    }
    EnumEventIntParam::Dispatch(EventDefine::PropAdd, int(id));
    Save();
}

void PropModule::SubInfiniteItem(PropID id, int seconds) {
    Prop* item = _dicProps.Find(id);
    if (seconds <= 0 || !IsCdPropItem(id) || !item) return;
    item->CdEndTime = std::max<int64_t>(item->CdEndTime - seconds, 0);
    Save();
}

bool PropModule::HasInfiniteItem(PropID id) {
    Prop* item = _dicProps.Find(id);
    if (!IsCdPropItem(id) || !item) return false;
    const int64_t now = TimeUtil::Now();
    if (item->CdEndTime > 0 && item->CdEndTime < now) {
        item->CdStartTime = item->CdEndTime = 0;
        Save();
    }
    return item->CdEndTime > 0 && item->CdStartTime <= now;
}

int64_t PropModule::GetInfiniteItemTime(PropID id) {
    return HasInfiniteItem(id) ? _dicProps.Find(id)->CdEndTime - TimeUtil::Now() : 0;
}

PropModule& Inventory() {
    return DataManager::Get<PropModule>();
}
