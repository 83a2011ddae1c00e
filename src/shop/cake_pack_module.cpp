#include "shop/cake_pack_module.h"

#include "core/event_bus.h"
#include "core/time_util.h"
#include "engine/base/log.h"
#include "foundation/neighbours.h"
#include "foundation/saves/app_purchase.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "level/run/game_data_mgr.h"
#include "shop/install.h"
#include "shop/shop_conf.h"

namespace {

const RegisterRecord<CakePackModule> CakePackModuleRecord(RecordOwner::Player, 10);

constexpr int LastCakeTier = 5;
constexpr int64_t TwoDays = 2 * UtcTimeUtil::DaySecond;

}  // namespace

std::string CakePackModule::GetKey() const {
    return GlobalConfig::CakePackDBName;
}

IAPProductID CakePackHelper::GetCakeProductID(int cakeLevel) {
    using enum IAPProductID;
    constexpr IAPProductID Tiers[] = {Cake1, Cake2, Cake3, Cake4, Cake5};
    return cakeLevel > 1 && cakeLevel <= LastCakeTier ? Tiers[cakeLevel - 1] : Cake1;
}

bool CakePackHelper::IsCakePageOpenByLevel(int level) {
    constexpr int OldFirst = 38, OldLast = 50, Every = 50;
    const auto& pack = CakePack();
    const bool isOpenLevel =
        User().CompatibleData.OldCakeOpen
            ? level >= OldFirst && level <= OldLast && !pack.IsOpenCakePack && pack.CakeFinishTime == 0
            : level == GlobalConf::GetInt(GlobalConfig::CakeOpenLevel);
    return isOpenLevel || level % Every == 0;
}

void CakePackModule::SetCanShowInPlayOn(bool able) {
    Store(CanOpenActivity, able);
}

void CakePackModule::OpenCakePack() {
    IsOpenCakePack = true;
    CakeFinishTime = TimeUtil::Now() + TwoDays;
    CakeLevel = ReturnCakeLevelByPurchase();
    LogDebug("OpenCakePack InitCakeLevel: {}", CakeLevel);
    Save();
}

void CakePackModule::ContinueCakePack() {
    IsOpenCakePack = true;
    CakeFinishTime = TimeUtil::Now() + TwoDays;
    LogDebug("ContinueCakePack");
    Save();
}

void CakePackModule::CloseCakePack() {
    LogDebug("CloseCakePack!!!");
    CanOpenActivity = IsOpenCakePack = false;
    Save();
}

void CakePackModule::CloseWhenOver() {
    if (!IsOpenCakePack || TimeUtil::Now() <= CakeFinishTime) return;
    CloseCakePack();
    EnumEvent::Dispatch(EventDefine::CakePackFinish);
}

IAPProductID CakePackModule::Product() const {
    return CakePackHelper::GetCakeProductID(CakeLevel);
}

// The first tier that costs more than the player's largest purchase. The last tier is kept once reached.
int CakePackModule::ReturnCakeLevelByPurchase() const {
    if (CakeLevel == LastCakeTier) return LastCakeTier;
    const float paid = Spending().MaxPurchase;
    for (int level = 1; level < LastCakeTier; level++) {
        const ShopBase* product = ConfigMgr::Get<ShopConf>().GetPropBase(CakePackHelper::GetCakeProductID(level));
        if (product && product->Price() > paid) return level;
    }
    return LastCakeTier;
}

void ArmCakePack(GameDataMgr& attempt) {
    auto& pack = CakePack();
    if (!Neighbours::isInGarden() && CakePackHelper::IsCakePageOpenByLevel(attempt.Level))
        pack.SetCanShowInPlayOn(true);
}

void CakePackModule::GmSetFinishTimeIn(int seconds) {
    Store(CakeFinishTime, TimeUtil::Now() + seconds);
    CloseWhenOver();
}

CakePackModule& CakePack() {
    return DataManager::Get<CakePackModule>();
}
