#include "shop/cake_pack_module.h"

#include "core/event_bus.h"
#include "core/time_util.h"
#include "engine/base/log.h"
#include "foundation/app_purchase.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/neighbours.h"
#include "foundation/saved_fields.h"
#include "foundation/user_module.h"
#include "level/game_data_mgr.h"
#include "shop/install.h"
#include "shop/shop_conf.h"

namespace {

const RegisterRecord<CakePackModule> Registered(RecordOwner::Player, 10);

constexpr int LastLevel = 5;
constexpr int64_t TwoDays = 172800;

IAPProductID ProductOf(int level) {
    return IAPProductID(int(IAPProductID::Cake1) + (level > 1 && level <= LastLevel ? level - 1 : 0));
}

}  // namespace

std::string CakePackModule::GetKey() const {
    return GlobalConfig::CakePackDBName;
}

bool CakePackModule::IsOpenedByLevel(int level) const {
    constexpr int OldFirst = 38, OldLast = 50, Every = 50;
    const bool isOpenLevel = DataManager::Get<UserModule>().CompatibleData.OldCakeOpen
                                 ? level >= OldFirst && level <= OldLast && !IsOpenCakePack && CakeFinishTime == 0
                                 : level == GlobalConf::GetInt(GlobalConfig::CakeOpenLevel);
    return isOpenLevel || level % Every == 0;
}

void CakePackModule::SetCanShowInPlayOn(bool able) {
    CanOpenActivity = able;
    Save();
}

void CakePackModule::Begin() {
    if (IsOpenCakePack && !CanOpenActivity) return;
    if (!IsOpenCakePack) CakeLevel = ReturnCakeLevelByPurchase();
    IsOpenCakePack = true;
    CanOpenActivity = false;
    CakeFinishTime = TimeUtil::Now() + TwoDays;
    LogDebug("OpenCakePack InitCakeLevel: {}", CakeLevel);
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
    return ProductOf(CakeLevel);
}

// The first that costs more than the player ever paid. Who has seen the last one keeps to it.
int CakePackModule::ReturnCakeLevelByPurchase() const {
    const float paid = DataManager::Get<AppPurchase>().MaxPurchase;
    for (int level = 1; level < LastLevel && CakeLevel != LastLevel; level++) {
        const ShopBase* product = ConfigMgr::Get<ShopConf>().Find(ProductOf(level));
        if (product && product->Price() > paid) return level;
    }
    return LastLevel;
}

void ArmCakePack(GameDataMgr& run) {
    auto& pack = DataManager::Get<CakePackModule>();
    if (!AskNeighbours().isInGarden() && pack.IsOpenedByLevel(run.Level)) pack.SetCanShowInPlayOn(true);
}
