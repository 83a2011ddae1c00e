#include "events/collect/collect_act_module.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/time_util.h"
#include "events/install.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_conf.h"
#include "inventory/prop_module.h"
#include "level/run/game_data_mgr.h"

namespace {

const RegisterRecord<CollectActModule> CollectActModuleRecord(RecordOwner::Player, 8);

constexpr int64_t Day = 86400, LastHour = 23 * 3600;

// The period that starts on each weekday, Sunday first. From 23:00 on `late` applies, which skips ahead to the next
// period on a period's last day.
struct Plan {
    CollectType type;
    int days;
};
using enum CollectType;
constexpr struct {
    Plan early, late;
} Week[] = {{{Drop, 1}, {Tomato, 5}},   {{Tomato, 4}, {Tomato, 4}}, {{Tomato, 3}, {Tomato, 3}},
            {{Tomato, 2}, {Tomato, 2}}, {{Tomato, 1}, {Drop, 4}},   {{Drop, 3}, {Drop, 3}},
            {{Drop, 2}, {Drop, 2}}};

}  // namespace

RewardList GiftContents(const RewardList& rewards) {
    return rewards.empty() ? RewardList() : ConfigMgr::Get<PropConf>().GetParams(rewards[0].id);
}

CollectActModule& CollectEvent() {
    return DataManager::Get<CollectActModule>();
}

std::string CollectActModule::GetKey() const {
    return GlobalConfig::CollectActDBName;
}

void CollectActModule::Validate() {
    constexpr int MaxPerLevel = 100'000;
    for (int* count : {&GrandTotalNum, &CompleteLv, &CollectNum}) Limit(*count, 0);
    Limit(Type, CollectType::Tomato, CollectType::Drop);
    Limit(CacheNum, 0, MaxPerLevel);
    Limit(CacheDouble, 1, 2);
    Limit(CacheDifficMul, 1, 3);
    if (IsEndCollectAct()) CacheNum = 0;  // an update may have lowered the last total
}

const CollectAwardConf& CollectActModule::GetCollectConf(CollectType type) {
    if (type == CollectType::Tomato) return ConfigMgr::Get<CollectAwardConf>();
    return ConfigMgr::Get<CollectDropConf>();
}

const CollectBaseConf* CollectActModule::GetCollectConfByTotalNum() const {
    return GetCurCollectConf().GetCollectConfByTotalNum(CollectNum);
}

int CollectActModule::GetCurCollectLevel() const {
    const CollectBaseConf* stage = GetCollectConfByTotalNum();
    return stage ? stage->Level : 1;
}

// --- Periods

int CollectActModule::OpenLevel() {
    return GlobalConf::GetInt(GlobalConfig::CollectOpenLevel);
}

bool CollectActModule::IsOpened() const {
    return PeriodsBeginTime > 0 || User().Level >= OpenLevel();
}

bool CollectActModule::IsInCollectAct() const {
    const int64_t now = TimeUtil::Now();
    return IsOpened() && PeriodsBeginTime <= now && now <= PeriodsEndTime;
}

bool CollectActModule::IsEndCollectAct() const {
    return CollectNum >= GetCurCollectConf().GetMaxTotalCollect();
}

bool CollectActModule::IsCanStarNewCollectActForMainTask() const {
    return IsOpened() && !IsInCollectAct();
}

bool CollectActModule::IsCanStarNewCollectAct() const {
    if (!IsCanStarNewCollectActForMainTask()) return false;
    if (CacheNum > 0) LogHelp::LogError(LogLabel::Collect, "CollectAct award not claimed ");
    return CacheNum < 1;
}

bool CollectActModule::IsStartNewCollectForMainTask() const {
    if (!IsCanStarNewCollectAct()) return false;
    LogHelp::LogDebug(LogLabel::Collect, "IsStartNewCollectForMainTask!!!");
    return true;
}

bool CollectActModule::StartNewCollectAct() {
    if (!IsCanStarNewCollectAct()) return false;
    const CollectPeriod period = CurPeriodsEndTime();
    Type = period.type;
    PeriodsEndTime = period.endTime;
    PeriodsBeginTime = TimeUtil::Now();
    GrandTotalNum++;
    CompleteLv = CollectNum = 0;
    Save();
    LogHelp::LogDebug(LogLabel::Collect, "StartNewCollectAct!!!");
    return true;
}

CollectPeriod CollectActModule::CurPeriodsEndTime() {
    const int64_t today = TimeUtil::Today();
    const auto& day = Week[VLDate::DateLocalFromTimestamp(double(today)).tm_wday];
    const Plan plan = TimeUtil::Now() - today < LastHour ? day.early : day.late;
    return {plan.type, today + plan.days * Day - 1};
}

void CollectActModule::Clear() {
    const int periods = GrandTotalNum;
    static_cast<CollectActFields&>(*this) = {};
    GrandTotalNum = periods;
    Save();
}

// --- Items collected in levels

void CollectActModule::SaveCacheData(int num, bool isDouble, int difficulty) {
    if (num <= 0) return;
    CacheNum = num;
    CacheDouble = isDouble ? 2 : 1;
    CacheDifficMul = difficulty >= 1 && difficulty <= 3 ? difficulty : 1;
    Save();
}

void CollectActModule::AddCompleteLv() {
    if (!IsInCollectAct()) return;
    CompleteLv++;
    Save();
}

bool CollectActModule::IsUpgradeLevelAddNum(int num) const {
    const CollectBaseConf* stage = GetCollectConfByTotalNum();
    return stage && int64_t(CollectNum) + num >= stage->TotalCollect;
}

int CollectActModule::CacheTotal() const {
    return CacheNum * CacheDouble * CacheDifficMul;
}

RewardList CollectActModule::CacheRewards() const {
    const CollectAwardConf& table = GetCurCollectConf();
    const int before = table.CollectCompleteLevel(CollectNum);
    const int after = table.CollectCompleteLevel(CollectNum + CacheTotal());
    RewardList won;
    if (after - before > 1) won = {{PropID::Gold}, {PropID::Life}, {PropID::InfiniteLife}};
    for (int stage = before + 1; stage <= after; stage++) {
        const RewardList& rewards = table.ReturnRewards(stage);
        const RewardList contents = GiftContents(rewards);
        won = MergeRewards(won, contents.empty() ? rewards : contents);
    }
    std::erase_if(won, [](const Reward& reward) { return reward.count == 0; });
    return won;
}

void CollectActModule::ClaimCache() {
    if (const RewardList rewards = CacheRewards(); !rewards.empty()) {
        TAManager::CoinsChanged({TACoinBonus::Collect, Inventory().AddRewards(rewards)});
        TAManager::AttireCoinsChanged({TAAttireCoinBonus::Collect, PropModule::ReturnAttireCoinsNum(rewards)});
    }
    GetRewardCallback();
}

void CollectActModule::GetRewardCallback() {
    if (CacheNum == 0) return;
    const int before = GetCurCollectConf().CollectCompleteLevel(CollectNum);
    CollectNum += CacheTotal();
    CacheNum = 0;
    CacheDouble = CacheDifficMul = 1;
    const int after = GetCurCollectConf().CollectCompleteLevel(CollectNum);
    for (int stage = before + 1; stage <= after; stage++) {
        TAManager::CollectUpgrade(
            {IsTomato() ? ElementCollectType::Tomato : ElementCollectType::Juices, GrandTotalNum, CompleteLv, stage});
    }
    Save();
}

void ChooseCollectItem(GameDataMgr& run) {
    CollectActModule& event = CollectEvent();
    const bool isClaimed = event.CacheNum < 1;  // the home may have been left before it applied the last items
    if (isClaimed && event.StartNewCollectAct()) EnumEvent::Dispatch(EventDefine::CollectStartNewAct);
    if (!event.IsInCollectAct() || event.IsEndCollectAct()) return;
    run.CollectItem = event.IsTomato() ? PropID::Tomato : PropID::Juice;
}

void CountCollectWin(GameDataMgr& run) {
    CollectEvent().SaveCacheData(run.CalcCollectNum(), run.IsDoubleReward(), run.CalcCollectDifficMul());
    CollectEvent().AddCompleteLv();
}
