#include "shop/seasonal_gift.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/time_util.h"
#include "foundation/analytics/ta_events.h"
#include "foundation/saves/app_purchase.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/pages/home_icon.h"
#include "home/wardrobe/role_clothes_config.h"
#include "home/wardrobe/role_cloths_view.h"
#include "shop/shop_conf.h"

namespace {

using enum IAPProductID;
const SeasonalGift::Season Christmas = {
    .key = GlobalConfig::ChristmasGiftDBName,
    .running = "IsInChristmas",
    .view = "ChristmasGiftView",
    .icon = "ChristmasButton",
    .openLevel = GlobalConfig::ChristmasGiftOpenLevel,
    .openLog = "OpenChristmasGift!!!",
    .packs = {{Christmas1, Christmas2}},
    .hasLevels = false,
    .payScene = TAPayScene::BuyChristmasGift,
    .finishEvent = EventDefine::ChristmasFinish,
    .outfit = RoleClothesConfig::ChristmasClothes,
    .length = 10 * UtcTimeUtil::DaySecond,
};
const SeasonalGift::Season NewYear = {
    .key = GlobalConfig::NewYearGiftDBName,
    .running = "IsInNewYear",
    .view = "NewYearGiftView",
    .icon = "NewYearButton",
    .openLevel = GlobalConfig::NewYearGiftOpenLevel,
    .openLog = "OpenNewYearGift!!!",
    .packs = {{NewYear1, NewYear2}},
    .hasLevels = false,
    .payScene = TAPayScene::BuyNewYearGift,
    .finishEvent = EventDefine::NewYaerFinish,
    .outfit = RoleClothesConfig::NewYearClothes,
    .length = 10 * UtcTimeUtil::DaySecond,
};
const SeasonalGift::Season Valentine = {
    .key = GlobalConfig::ValentineGiftDBName,
    .running = "IsInValentine",
    .view = "ValentineGiftView",
    .icon = "ValentineButton",
    .openLevel = GlobalConfig::ValentineOpenLevel,
    .openLog = nullptr,
    .packs = {{Valentine1_1, Valentine1_2}, {Valentine2_1, Valentine2_2}, {Valentine3_1, Valentine3_2}},
    .hasLevels = true,
    .payScene = TAPayScene::BuyValentineGift,
    .finishEvent = EventDefine::ValentineFinish,
    .outfit = RoleClothesConfig::ValentineClothes,
    .length = 7 * UtcTimeUtil::DaySecond,
};

struct ChristmasGiftModule : SeasonalGift {
    ChristmasGiftModule() : SeasonalGift(Christmas) {}
};
struct NewYearGiftModule : SeasonalGift {
    NewYearGiftModule() : SeasonalGift(NewYear) {}
};
struct ValentineGiftModule : SeasonalGift {
    ValentineGiftModule() : SeasonalGift(Valentine) {}
};
const RegisterRecord<ChristmasGiftModule> ChristmasRecord(RecordOwner::Player, 15);
const RegisterRecord<NewYearGiftModule> NewYearRecord(RecordOwner::Player, 16);
const RegisterRecord<ValentineGiftModule> ValentineRecord(RecordOwner::Player, 17);

void SortWardrobe(int outfit) {
    if (RoleClothsView::Instance) RoleClothsView::Instance->ReSortingClothesList(outfit);
}

}  // namespace

std::array<SeasonalGift*, 3> SeasonalGift::All() {
    return {&DataManager::Get<ChristmasGiftModule>(), &DataManager::Get<NewYearGiftModule>(),
            &DataManager::Get<ValentineGiftModule>()};
}

SeasonalGift& GiftOf(GiftSeason season) {
    return *SeasonalGift::All()[size_t(season)];
}

Value SeasonalGift::Write() const {
    Value record = SavedFields::Write();
    record.Set(season.running, IsRunning);
    if (season.hasLevels) record.Set("RewardLevel", RewardLevel);
    return record;
}

std::string SeasonalGift::Read(const Value& from) {
    IsRunning = from[season.running].Bool(IsRunning);
    if (season.hasLevels) RewardLevel = std::clamp(from["RewardLevel"].Int(RewardLevel), 1, 3);
    return SavedFields::Read(from);
}

bool SeasonalGift::IsWanted() const {
    if (User().Level < GlobalConf::GetInt(season.openLevel)) return false;
    if (IsRunning) return !IsBuyGift1 && !IsBuyGift2 && NextPopTime < TimeUtil::Now();
    return RoleClothesConfig::IsInSeason(season.outfit) && !(IsBuyGift1 && IsBuyGift2);
}

void SeasonalGift::InitDefaultData() {
    LogHelp::LogDebug(LogLabel::System, "InitDefaultData!!!!!");
}

void SeasonalGift::SetRewardLevel() {
    const float paid = Spending().MaxPurchase;
    RewardLevel = paid < 4.99f ? 1 : paid < 6.99f ? 2 : 3;
}

void SeasonalGift::Open() {
    if (season.hasLevels) SetRewardLevel();
    if (season.openLog) LogHelp::LogDebug(LogLabel::System, "{}", season.openLog);
    IsRunning = true;
    BeginDate = TimeUtil::Now();
    EndDate = BeginDate + season.length;
    Save();
    User().AddActivitiesClothes(Outfit());
    SortWardrobe(Outfit());
    JudgeIcon(season.icon);
}

void SeasonalGift::SetNextPopTime() {
    Store(NextPopTime, TimeUtil::Tomorrow());
}

void SeasonalGift::Buy(int pack) {
    (pack == 1 ? IsBuyGift1 : IsBuyGift2) = true;
    Save();
    JudgeFinish();
}

void SeasonalGift::JudgeFinish() {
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
        User().SubActivitiesClothes(Outfit());
        SortWardrobe(Outfit());
    }
    EnumEvent::Dispatch(season.finishEvent);
}

IAPProductID SeasonalGift::Product(int pack) const {
    return season.packs[RewardLevel - 1][pack - 1];
}

int SeasonalGift::Outfit() const {
    const ShopBase* product = ConfigMgr::Get<ShopConf>().GetPropBase(Product(2));
    return product ? product->FinalCount(PropID::RoleClothes).value_or(season.outfit) : season.outfit;
}

void SeasonalGift::GmCloseIn(int seconds) {
    Store(EndDate, TimeUtil::Now() + seconds);
}

void SeasonalGift::SubNextPopTimeCD() {
    Store(NextPopTime, TimeUtil::Now());
}

void SeasonalGift::ClearAllData() {
    if (IsRunning) Finish();
    Store<SeasonalGiftFields>(*this, {});
}
