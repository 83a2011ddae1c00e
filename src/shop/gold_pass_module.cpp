#include "shop/gold_pass_module.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/time_util.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_module.h"

namespace {

const RegisterRecord<GoldPassModule> GoldPassModuleRecord(RecordOwner::Player, 14);

}  // namespace

std::string GoldPassModule::GetKey() const {
    return GlobalConfig::GoldPassDBName;
}

void GoldPassModule::InitDefaultData() {
    LogHelp::LogDebug(LogLabel::System, "InitDefaultData!!!!!");
}

void GoldPassModule::SetNextGetTime() {
    Store(GetTime, TimeUtil::Tomorrow());
}

void GoldPassModule::SubGoldPassNum() {
    if (!IsHaveGoldPassNum()) return LogHelp::LogWarning(LogLabel::System, "GoldPass Num < 0!!!");
    Inventory().Sub(PropID::GoldPass, 1);
}

bool GoldPassModule::IsForSale() {
    const auto& user = User();
    return user.Level >= GlobalConf::GetInt(GlobalConfig::GoldPassOpenLevel) || user.CompatibleData.OldGoldPassOpen;
}

int GoldPassModule::GetGoldPassNum() const {
    return std::max(Inventory().GetPropNum(PropID::GoldPass), 0);
}

bool GoldPassModule::CouldToGetEveryCoins() const {
    return IsDid && IsHaveGoldPassNum() && TimeUtil::Now() >= GetTime;
}

bool GoldPassModule::IsClaimedToday() const {
    return IsHaveGoldPassNum() && TimeUtil::Now() < GetTime;
}

int GoldPassModule::ClaimToday() {
    if (!CouldToGetEveryCoins()) return 0;
    const int coins = GlobalConf::GetInt(GlobalConfig::GoldPassEveryRewards);
    Inventory().Add(PropID::Gold, coins);
    SetNextGetTime();
    SubGoldPassNum();
    EnumEvent::Dispatch(EventDefine::SplashGoldPassIcon);
    TAManager::CoinsChanged({TACoinBonus::GoldPass, coins});
    return coins;
}

GoldPassModule& GoldPass() {
    return DataManager::Get<GoldPassModule>();
}
