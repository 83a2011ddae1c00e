#include "foundation/analytics/ta_manager.h"

#include <cmath>
#include <utility>

#include "core/phone.h"
#include "core/singleton.h"
#include "core/time_util.h"
#include "engine/platform/settings.h"
#include "foundation/analytics/analytics_service.h"
#include "foundation/analytics/ta_data.h"
#include "foundation/analytics/ta_property.h"
#include "foundation/cache.h"
#include "foundation/saves/file_config.h"

using namespace TAProperty;

namespace {

struct Analytics : Singleton<Analytics> {
    std::unique_ptr<AnalyticsService> service;
    bool isInited = false;
    TAData data;
    bool isDataChanged = false;
    std::vector<TAEventException> earlyExceptions;  // saves are loaded before the service starts
};

TAData& Data() {
    return Analytics::Instance().data;
}

void InitTAData() {
    Data() = ReadDataFile<TAData>(FileConfigNew::TADataFile(), FileConfigOld::TADataFile());
}

void SaveTAData() {
    if (std::exchange(Analytics::Instance().isDataChanged, false)) WriteDataFile(FileConfigNew::TADataFile(), Data());
}

bool IsSilent() {
    return Cache.IsTestPlayer || !Analytics::Instance().isInited;
}

void Track(const char* event, Value::Map properties) {
    if (!IsSilent()) Analytics::Instance().service->Track(event, std::move(properties));
}

void SetUser(const char* property, const Value& value, UserChange change = UserChange::Set) {
    if (!IsSilent()) Analytics::Instance().service->ChangeUser(change, property, value);
}

std::string DateTime(const std::tm& time) {
    char text[64];
    return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &time)};
}

std::string LocalNow() {
    return DateTime(VLDate::DateLocalFromTimestamp(VLDate::Timestamp()));
}

template <class T>
void Remember(T& remembered, T value) {
    remembered = value;
    Analytics::Instance().isDataChanged = true;
}

template <class T>
void SetUserIfChanged(const char* property, T& remembered, T value, bool always = false) {
    if (!always && remembered == value) return;
    Remember(remembered, value);
    SetUser(property, int(value));
}

void SetLastGameTime(bool always = false) {  // once a day
    if (!always && TAData::IsToday(Data().LastGameTime)) return;
    Remember(Data().LastGameTime, VLDate::Timestamp());
    SetUser(TA_USER_PROPERTY_LAST_GAME_TIME, LocalNow());
}

void TrackAppStart(bool isFirstTime, bool isResume) {
    Track(TA_EVENT_APP_START,
          {{TA_EVENT_PROPERTY_IS_FIRST_TIME, isFirstTime}, {TA_EVENT_PROPERTY_IS_RESUME, isResume}});
    Data().EventLastAppStartTime = VLDate::Timestamp();
}

template <class Group>
void SetTestGroup(const char* property, Group& remembered, Group group) {
    if (IsSilent() || group == Group::Unknow || group == Group::None) return;
    SetUserIfChanged(property, remembered, group);
    SaveTAData();
}

}  // namespace

void TAManager::SetService(std::unique_ptr<AnalyticsService> service) {
    std::vector<TAEventException> early = std::move(Analytics::Instance().earlyExceptions);
    Analytics::Free();
    Analytics::Instance().service = std::move(service);
    Analytics::Instance().earlyExceptions = std::move(early);
}

void TAManager::Init() {
    Analytics& analytics = Analytics::Instance();
    if (!analytics.service || std::exchange(analytics.isInited, true)) return;
    InitTAData();
    analytics.service->Start(ServiceSettings().Text("analytics.app_id"), ServiceSettings().Text("analytics.receiver"));
    analytics.service->EnableLog(false);
    analytics.service->EnableAutoTrack(false);
    if (StoredSettings().Int("TestPlayer") == 1) Cache.IsTestPlayer = true;
}

std::string TAManager::GetDistinctId() {
    return Analytics::Instance().isInited ? Analytics::Instance().service->DistinctId() : "";
}

void TAManager::AppLaunch(bool isFirstLaunch, VLLanguageType gameLanguage, int unlockLevel, int userCoins) {
    Init();
    if (IsSilent()) return;
    TAData& data = Data();
    const bool isFirst = data.IsFirstLaunched;
    if (isFirst) {
        SetUser(TA_USER_PROPERTY_CHANNEL, int(VLDeviceHelper::Market), UserChange::SetOnce);
        SetUser(TA_USER_PROPERTY_IS_PREVIOUS, !isFirstLaunch, UserChange::SetOnce);
        SetUser(TA_USER_PROPERTY_FIRST_GAME_TIME, LocalNow(), UserChange::SetOnce);
        Remember(data.IsFirstLaunched, false);
    }
    SetUserIfChanged(TA_USER_PROPERTY_UNLOCK_LEVEL, data.UnlockLevel, unlockLevel, isFirst);
    SetUserIfChanged(TA_USER_PROPERTY_LANGUAGE, data.GameLanguage, gameLanguage,
                     isFirst || data.GameLanguage == VLLanguageType::None);
    SetUserIfChanged(TA_USER_PROPERTY_COINS, data.Coins, userCoins, isFirst);
    SetLastGameTime(isFirst);
    TrackAppStart(isFirstLaunch, false);
    data.EventIsAppLaunched = true;
    SaveTAData();
    for (const auto& early : std::exchange(Analytics::Instance().earlyExceptions, {})) ExceptionReport(early);
}

void TAManager::AppResume() {
    if (IsSilent() || !Data().EventIsAppLaunched) return;
    const double last = Data().EventLastAppStartTime;
    if (TAData::IsToday(last) && VLDate::Timestamp() - last < TA_APP_LAUNCH_COOL_TIME) return;
    SetLastGameTime();
    TrackAppStart(false, true);
    SaveTAData();
}

void TAManager::LevelEnd(const TAEventLevel& level, int userCoins, int unlockLevel) {
    if (IsSilent()) return;
    if (level.LevelType == TALevelType::Main) {
        SetUserIfChanged(TA_USER_PROPERTY_UNLOCK_LEVEL, Data().UnlockLevel, unlockLevel);
    }
    SetUserIfChanged(TA_USER_PROPERTY_COINS, Data().Coins, userCoins);
    SetLastGameTime();
    Value::Map properties = {{TA_EVENT_PROPERTY_LEVEL_TYPE, int(level.LevelType)},
                             {TA_EVENT_PROPERTY_LEVEL_ID, level.LevelID}};
    const std::pair<const char*, int> unlessZero[] = {
        {TA_EVENT_PROPERTY_PLAYON_NUM, level.PlayOnNum},
        {TA_EVENT_PROPERTY_PLAYON_COINS_NUM, level.PlayOnCoinsNum},
        {TA_EVENT_PROPERTY_PLAYON_FREE, int(level.PlayOnFree)},
        {TA_EVENT_PROPERTY_PLAYON_DISPLAY, level.PlayOnDisplayNum},
        {TA_EVENT_PROPERTY_PLAYON_FREE_DISPLAY, level.PlayOnFreeDisplayNum},
        {TA_EVENT_PROPERTY_PLAYON_FREE1_DISPLAY, level.PlayOnFree1DisplayNum},
        {TA_EVENT_PROPERTY_PLAYON_FREE3_DISPLAY, level.PlayOnFree3DisplayNum},
        {TA_EVENT_PROPERTY_USE_COINS, std::max(level.UsedCoins, 0)},
        {TA_EVENT_PROPERTY_GAME_USE_COINS, std::max(level.GameUsedCoins, 0)},
        {TA_EVENT_PROPERTY_END_STATUS, int(level.EndStatus)},
        {TA_EVENT_PROPERTY_JOIN_NUM, level.JoinNum},
        {TA_EVENT_PROPERTY_ROUND_ID, level.RoundId},
        {TA_EVENT_PROPERTY_REPLENISH_NUM, std::max(level.ReplenishNum, 0)},
        {TA_EVENT_PROPERTY_INVALID_NUM, std::max(level.InvalidNum, 0)},
    };
    for (const auto& [name, value] : unlessZero) {
        if (value) properties.push_back({name, value});
    }
    Track(level.LevelType == TALevelType::Treasure ? TA_EVENT_TC_LEVEL_END : TA_EVENT_LEVEL_END, std::move(properties));
    SaveTAData();
}

void TAManager::Pay(const TAEventPay& pay) {
    if (IsSilent()) return;
    const double money = std::round(double(pay.PriceInUSD) * pay.Quantity * 100) / 100;  // 4.99f is 4.98999977
    const int payCoins = pay.PayCoins * pay.Quantity;
    if (pay.PriceInUSD > 0) {
        SetUser(TA_USER_PROPERTY_PAY_TOTAL, money, UserChange::Add);
        SetUser(TA_USER_PROPERTY_PAY_TIMES, 1, UserChange::Add);
    }
    if (pay.IsFirstPay) {
        SetUser(TA_USER_PROPERTY_FIRST_PAY_LEVEL, pay.UserLevel, UserChange::SetOnce);
        SetUser(TA_USER_PROPERTY_FIRST_PAY_TIME, LocalNow(), UserChange::SetOnce);
        SetUser(TA_USER_PROPERTY_FIRST_PAY_PRODUCT, pay.ProductID, UserChange::SetOnce);
    }
    SetUser(TA_USER_PROPERTY_LAST_PAY_LEVEL, pay.UserLevel);
    SetUser(TA_USER_PROPERTY_LAST_PAY_TIME, LocalNow());
    SetUserIfChanged(TA_USER_PROPERTY_COINS, Data().Coins, pay.UserCoins + payCoins);
    Value::Map properties = {{TA_EVENT_PROPERTY_PRODUCT_ID, pay.ProductID},
                             {TA_EVENT_PROPERTY_IS_FIRST_PAY, pay.IsFirstPay},
                             {TA_EVENT_PROPERTY_PAY_MONEY, money},
                             {TA_EVENT_PROPERTY_USER_LEVEL, pay.UserLevel}};
    if (pay.LevelType != TALevelType::None) {
        properties.push_back({TA_EVENT_PROPERTY_LEVEL_TYPE, int(pay.LevelType)});
        properties.push_back({TA_EVENT_PROPERTY_LEVEL_ID, pay.LevelID});
    }
    properties.push_back({TA_EVENT_PROPERTY_PAY_SCENE, int(pay.PayScene)});
    properties.push_back({TA_EVENT_PROPERTY_USER_COINS, pay.UserCoins});
    properties.push_back({TA_EVENT_PROPERTY_PAY_COINS, payCoins});
    Track(TA_EVENT_PAY, std::move(properties));
    SaveTAData();
}

void TAManager::VideoAdCompleted(const TAEventVideoAd& video) {
    if (IsSilent()) return;
    if (!Data().IsVideoCompleted) {
        Remember(Data().IsVideoCompleted, true);
        SetUser(TA_USER_PROPERTY_IS_VIDEO_COMPLETED, true, UserChange::SetOnce);
    }
    Track(TA_EVENT_VIDEO_COMPLETED, {{TA_EVENT_PROPERTY_VIDEO_SCENE, int(video.VideoScene)},
                                     {TA_EVENT_PROPERTY_TODAY_COMPLETED, video.TodayCompleted}});
    SaveTAData();
}

void TAManager::CoinsChanged(const TAEventCoins& change) {
    if (change.Coins == 0) return;
    const Value::Member coins = {TA_EVENT_PROPERTY_COINS, change.Coins};
    if (change.IsConsumed) {
        Track(TA_EVENT_COINS_CONSUME, {{TA_EVENT_PROPERTY_CONSUME_SCENE, int(change.ConsumeScene)}, coins});
    } else {
        Track(TA_EVENT_COINS_BONUS, {{TA_EVENT_PROPERTY_BONUS_SCENE, int(change.BonusScene)}, coins});
    }
}

void TAManager::AttireCoinsChanged(const TAEventAttireCoins& change) {
    if (change.AttireCoins == 0) return;
    const Value::Member coins = {TA_EVENT_PROPERTY_ATTIRE_COINS, change.AttireCoins};
    if (change.IsConsumed) {
        Track(TA_EVENT_ATTIRE_COINS_CONSUME,
              {{TA_EVENT_PROPERTY_ATTIRE_CONSUME_SCENE, int(change.ConsumeScene)}, coins});
    } else {
        Track(TA_EVENT_ATTIRE_COINS_BONUS, {{TA_EVENT_PROPERTY_ATTIRE_BONUS_SCENE, int(change.BonusScene)}, coins});
    }
}

void TAManager::AttireClothesGet(int clothesIndex, TAAttireClothesFrom from) {
    Track(TA_EVENT_ATTIRE_CLOTHES_GET,
          {{TA_EVENT_PROPERTY_ATTIRE_CLOTHES_ID, clothesIndex}, {TA_EVENT_PROPERTY_ATTIRE_CLOTHES_FROM, int(from)}});
}

void TAManager::CollectUpgrade(const TAEventCollectUpgrade& upgrade) {
    if (upgrade.Stage == 0) return;
    Track(TA_EVENT_COLLECT_UPGRADE, {{TA_EVENT_PROPERTY_COLLECT_TYPE, int(upgrade.CollectType)},
                                     {TA_EVENT_PROPERTY_JOIN_NUM, upgrade.JoinNum},
                                     {TA_EVENT_PROPERTY_LEVEL_NUM, upgrade.LevelNum},
                                     {TA_EVENT_PROPERTY_STAGE, upgrade.Stage}});
}

void TAManager::ExceptionReport(const TAEventException& exception) {
    if (exception.ExceptionCode == TAExceptionCode::None) return;
    if (!Analytics::Instance().isInited) return Analytics::Instance().earlyExceptions.push_back(exception);
    Track(TA_EVENT_EXCEPTION, {{TA_EVENT_PROPERTY_EXCEPTION_CODE, int(exception.ExceptionCode)}});
}

void TAManager::CakePackOpen(const TAEventCakePack& pack) {
    Track(TA_EVENT_CAKEPACK,
          {{TA_EVENT_PROPERTY_PRODUCT_ID, pack.ProductID},
           {TA_EVENT_PROPERTY_USER_LEVEL, pack.UserLevel},
           {TA_EVENT_PROPERTY_END_DATE, DateTime(VLDate::DateUtcFromTimestamp(pack.EndDate)) + "Z"}});
}

void TAManager::ClaimRoomGift(const TAEventRoomGiftClaim& claim) {
    Track(TA_EVENT_ROOM_GIFT_CLAIM,
          {{TA_EVENT_PROPERTY_ROOM_ID, claim.RoomId}, {TA_EVENT_PROPERTY_USER_LEVEL, claim.UserLevel}});
}

void TAManager::MagicHatStart(TAMagicHatOpenType type, int curLevel, int curCoins) {
    Track(TA_EVENT_MAGIC_HAT_START, {{TA_EVENT_PROPERTY_MAGIC_HAT_OPEN_TYPE, int(type)},
                                     {TA_EVENT_PROPERTY_USER_LEVEL, curLevel},
                                     {TA_EVENT_PROPERTY_COINS, curCoins}});
}

void TAManager::MagicHatEnd(const TAEventMagicHat& round) {
    Value::Map properties = {{TA_EVENT_PROPERTY_MAGIC_HAT_OPEN_TYPE, int(round.MagicHatOpenType)},
                             {TA_EVENT_PROPERTY_MAGIC_HAT_REVIVE_COINS, round.MagicHatReviveCoins},
                             {TA_EVENT_PROPERTY_CONSUME_COINS, round.ConsumeCoins},
                             {TA_EVENT_PROPERTY_BONUS_COINS, round.BonusCoins},
                             {TA_EVENT_PROPERTY_STAGE, round.Stage},
                             {TA_EVENT_PROPERTY_MAGIC_HAT_END_STATUS, int(round.MagicHatEndStatus)}};
    if (round.MagicHatReviveFree) {
        properties.insert(properties.begin() + 1, {TA_EVENT_PROPERTY_MAGIC_HAT_REVIVE_FREE, round.MagicHatReviveFree});
    }
    Track(TA_EVENT_MAGIC_HAT_END, std::move(properties));
}

void TAManager::RaceStart(RaceChallengeType type, int round) {
    Track(TA_EVENT_RACE_START,
          {{TA_EVENT_PROPERTY_RACE_OPEN_TYPE, int(type)}, {TA_EVENT_PROPERTY_RACE_OPEN_ROUND, round}});
}

void TAManager::RaceEnd(RaceChallengeType type, int round, int ranking, int level) {
    Track(TA_EVENT_RACE_END, {{TA_EVENT_PROPERTY_RACE_OPEN_TYPE, int(type)},
                              {TA_EVENT_PROPERTY_RACE_OPEN_ROUND, round},
                              {TA_EVENT_PROPERTY_RACE_PLAYER_RANKING, ranking},
                              {TA_EVENT_PROPERTY_RACE_PLAYER_LEVELS, level}});
}

void TAManager::ABTestStart(ABTestTag tag) {
    SetTestGroup(TA_USER_PROPERTY_AB_TEST, Data().ABTestTag, tag);
}

void TAManager::ABTestLevelStart(ABTestLevel level) {
    SetTestGroup(TA_USER_PROPERTY_AB_TEST_LEVEL, Data().ABTestLevel, level);
}

void TAManager::SetStartUseTime(int milliseconds) {
    if (milliseconds > 0) SetUser(TA_USER_PROPERTY_START_USE_TIME, milliseconds, UserChange::SetOnce);
}

void TAManager::ResetStartUseTime() {
    SetUser(TA_USER_PROPERTY_START_USE_TIME, {}, UserChange::Remove);
}
