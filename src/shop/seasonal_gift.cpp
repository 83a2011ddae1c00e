#include "shop/seasonal_gift.h"

#include <algorithm>

#include "core/time_util.h"
#include "engine/data/records.h"
#include "foundation/app_purchase.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/user_module.h"
#include "home/home_icon.h"
#include "home/role_clothes_config.h"
#include "home/role_cloths_view.h"
#include "shop/shop_conf.h"

namespace {

constexpr int64_t Day = 86400;

using enum IAPProductID;
const SeasonalGift::Season Christmas = {
    GlobalConfig::ChristmasGiftDBName,    "IsInChristmas", "ChristmasGiftView",
    GlobalConfig::ChristmasGiftOpenLevel, Christmas1,      TAPayScene::BuyChristmasGift,
    RoleClothesConfig::ChristmasClothes,  10 * Day,        false};
const SeasonalGift::Season NewYear = {GlobalConfig::NewYearGiftDBName,    "IsInNewYear", "NewYearGiftView",
                                      GlobalConfig::NewYearGiftOpenLevel, NewYear1,      TAPayScene::BuyNewYearGift,
                                      RoleClothesConfig::NewYearClothes,  10 * Day,      false};
const SeasonalGift::Season Valentine = {
    GlobalConfig::ValentineGiftDBName,   "IsInValentine", "ValentineGiftView",
    GlobalConfig::ValentineOpenLevel,    Valentine1_1,    TAPayScene::BuyValentineGift,
    RoleClothesConfig::ValentineClothes, 7 * Day,         true};

const RegisterRecord<ChristmasGiftModule> ChristmasRecord(RecordOwner::Player, 15);
const RegisterRecord<NewYearGiftModule> NewYearRecord(RecordOwner::Player, 16);
const RegisterRecord<ValentineGiftModule> ValentineRecord(RecordOwner::Player, 17);

int LevelFor(float paid) {
    return paid < 4.99f ? 1 : paid < 6.99f ? 2 : 3;
}

void JudgeSeasonalIcons() {
    for (const char* icon : {"ChristmasButton", "NewYearButton", "ValentineButton"}) JudgeIcon(icon);
}

void SortWardrobe(int outfit) {
    if (RoleClothsView::Instance) RoleClothsView::Instance->ReSortingClothesList(outfit);
}

}  // namespace

ChristmasGiftModule::ChristmasGiftModule() : SeasonalGift(Christmas) {}
NewYearGiftModule::NewYearGiftModule() : SeasonalGift(NewYear) {}
ValentineGiftModule::ValentineGiftModule() : SeasonalGift(Valentine) {}

std::array<SeasonalGift*, 3> SeasonalGift::All() {
    return {&DataManager::Get<ChristmasGiftModule>(), &DataManager::Get<NewYearGiftModule>(),
            &DataManager::Get<ValentineGiftModule>()};
}

Value SeasonalGift::Write() const {
    Value record = WriteRecord<SeasonalGiftFields>(*this);
    record.Set(season.running, IsRunning);
    if (season.hasLevels) record.Set("RewardLevel", RewardLevel);
    return record;
}

std::string SeasonalGift::Read(const Value& from) {
    IsRunning = from[season.running].Bool(IsRunning);
    if (season.hasLevels) RewardLevel = std::clamp(from["RewardLevel"].Int(RewardLevel), 1, 3);
    return ReadRecord<SeasonalGiftFields>(from, *this);
}

bool SeasonalGift::IsWanted() const {
    if (DataManager::Get<UserModule>().Level < GlobalConf::GetInt(season.openLevel)) return false;
    if (IsRunning) return !IsBuyGift1 && !IsBuyGift2 && NextPopTime < TimeUtil::Now();
    return RoleClothesConfig::IsInSeason(season.outfit) && !(IsBuyGift1 && IsBuyGift2);
}

void SeasonalGift::Open() {
    if (season.hasLevels) RewardLevel = LevelFor(DataManager::Get<AppPurchase>().MaxPurchase);
    IsRunning = true;
    BeginDate = TimeUtil::Now();
    EndDate = BeginDate + season.length;
    Save();
    DataManager::Get<UserModule>().AddActivitiesClothes(Outfit());
    SortWardrobe(Outfit());
    JudgeSeasonalIcons();
}

void SeasonalGift::SetNextPopTime() {
    NextPopTime = TimeUtil::Tomorrow();
    Save();
}

void SeasonalGift::Buy(int pack) {
    (pack == 1 ? IsBuyGift1 : IsBuyGift2) = true;
    Save();
    if (IsBuyGift1 && IsBuyGift2) Finish();
}

void SeasonalGift::FinishWhenOver() {
    if (IsRunning && TimeUtil::Now() > EndDate) Finish();
}

void SeasonalGift::Finish() {
    IsRunning = false;
    NextPopTime = 0;
    Save();
    if (!IsBuyGift2) {
        DataManager::Get<UserModule>().SubActivitiesClothes(Outfit());
        SortWardrobe(Outfit());
    }
    JudgeSeasonalIcons();
}

IAPProductID SeasonalGift::Product(int pack) const {
    return IAPProductID(int(season.firstPack) + 2 * (RewardLevel - 1) + pack - 1);
}

int SeasonalGift::Outfit() const {
    const ShopBase* product = ConfigMgr::Get<ShopConf>().Find(Product(2));
    const std::vector<int> none, &things = product ? product->Rewards : none;
    const bool isNamed = things.size() > 1 && PropID(things[things.size() - 2]) == PropID::RoleClothes;
    return isNamed ? things.back() : season.outfit;
}
