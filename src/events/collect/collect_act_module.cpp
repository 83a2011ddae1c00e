#include "events/collect/collect_act_module.h"

#include "core/event_bus.h"
#include "core/time_util.h"
#include "engine/base/log.h"
#include "events/install.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/saved_fields.h"
#include "foundation/ta_manager.h"
#include "foundation/user_module.h"
#include "level/game_data_mgr.h"

namespace {

const RegisterRecord<CollectActModule> Registered;

constexpr int64_t Day = 86400, LastHour = 23 * 3600;  // in which the next period may begin already

CollectActModule& Event() {
    return DataManager::Get<CollectActModule>();
}

}  // namespace

std::string CollectActModule::GetKey() const {
    return "collectact";
}

const CollectAwardConf& CollectActModule::GetCollectConf(CollectType type) {
    if (type == CollectType::Tomato) return ConfigMgr::Get<CollectAwardConf>();
    return ConfigMgr::Get<CollectDropConf>();
}

int CollectActModule::GetCurCollectLevel() const {
    const CollectBaseConf* stage = GetCurCollectConf().GetCollectConfByTotalNum(CollectNum);
    return stage ? stage->Level : 1;
}

// --- Periods

int CollectActModule::OpenLevel() {
    return GlobalConf::GetInt(GlobalConfig::CollectOpenLevel);
}

bool CollectActModule::IsOpened() const {
    return PeriodsBeginTime > 0 || DataManager::Get<UserModule>().Level >= OpenLevel();
}

bool CollectActModule::IsInCollectAct() const {
    const int64_t now = TimeUtil::Now();
    return IsOpened() && PeriodsBeginTime <= now && now <= PeriodsEndTime;
}

bool CollectActModule::IsEndCollectAct() const {
    return CollectNum >= GetCurCollectConf().GetMaxTotalCollect();
}

bool CollectActModule::IsBetweenPeriods() const {
    return IsOpened() && !IsInCollectAct();
}

bool CollectActModule::StartNewCollectAct() {
    if (!IsCanStarNewCollectAct()) return false;
    Type = CurPeriodsEndTime(PeriodsEndTime);
    PeriodsBeginTime = TimeUtil::Now();
    GrandTotalNum++;
    CompleteLv = CollectNum = 0;
    Save();
    LogDebug("StartNewCollectAct!!!");
    EnumEvent::Dispatch(EventDefine::CollectStartNewAct);
    return true;
}

CollectType CollectActModule::CurPeriodsEndTime(int64_t& endTime) {
    const int64_t today = TimeUtil::Today();
    const int weekday = (VLDate::DateLocalFromTimestamp(double(today)).tm_wday + 6) % 7;  // Monday first
    const int begin = (weekday + (TimeUtil::Now() - today >= LastHour && (weekday == 3 || weekday == 6))) % 7;
    const bool isTomato = begin < 4;
    const int days = (isTomato ? 4 : 7) - begin + (begin != weekday);
    endTime = today + days * Day - 1;
    return isTomato ? CollectType::Tomato : CollectType::Drop;
}

void CollectActModule::Clear() {
    const int periods = GrandTotalNum;
    static_cast<CollectActFields&>(*this) = {};
    GrandTotalNum = periods;
    Save();
}

// --- What levels gather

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

void CollectActModule::GetRewardCallback() {
    if (CacheNum == 0) return;
    const int before = GetCurCollectConf().CollectCompleteLevel(CollectNum);
    CollectNum += CacheTotal();
    CacheNum = 0;
    CacheDouble = CacheDifficMul = 1;
    const int after = GetCurCollectConf().CollectCompleteLevel(CollectNum);
    for (int stage = before + 1; stage <= after; stage++) {
        TAManager::CollectUpgrade(
            {Type == CollectType::Tomato ? ElementCollectType::Tomato : ElementCollectType::Juices, GrandTotalNum,
             CompleteLv, stage});
    }
    Save();
}

void ChooseCollectItem(GameDataMgr& run) {
    CollectActModule& event = Event();
    const bool isRunning = event.IsInCollectAct() ? !event.IsEndCollectAct() : event.StartNewCollectAct();
    if (isRunning) run.CollectItem = event.Type == CollectType::Tomato ? PropID::Tomato : PropID::Juice;
}

void CountCollectWin(GameDataMgr& run) {
    Event().SaveCacheData(run.CalcCollectNum(), run.IsDoubleReward(), run.CalcCollectDifficMul());
    Event().AddCompleteLv();
}
