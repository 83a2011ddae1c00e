#include "services/ads/ads_module.h"

#include <algorithm>
#include <climits>

#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/time_util.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/saves/setting_data.h"
#include "foundation/tables/global_config.h"

namespace {

const RegisterRecord<AdsModule> AdsModuleRecord(RecordOwner::Player, 5);

const struct {
    int AdsFields::*count;
    const char* limit;  // remote config key
} Kinds[] = {
    // by FreeVideo
    {&AdsFields::FreeGoldNum, RemoteVideoAdsKey::StoreCoin},
    {&AdsFields::FreeLivesNum, RemoteVideoAdsKey::FreeLives},
    {&AdsFields::FreeFiveMovesNum, RemoteVideoAdsKey::PlayOn},
    {&AdsFields::FreeBoosterNum, RemoteVideoAdsKey::FreeBooster},
    {&AdsFields::FreeSkillNum, RemoteVideoAdsKey::FreeSkillPowerAds},
    {&AdsFields::AdsStartJokerNum, RemoteVideoAdsKey::StartMagicAdsNum},
    {&AdsFields::DoubleCoinsAdsNum, RemoteVideoAdsKey::DoubleCoinsAdsNum},
    {&AdsFields::GachaAdsNum, RemoteVideoAdsKey::GachaAdsNum},
    {&AdsFields::TurnTableAllNum, RemoteVideoAdsKey::LuckySpin},
    {&AdsFields::PlayOnAdsNum, nullptr},
};
constexpr int PlayOnLimit = 3, DoubleGacha = 3, TurnsPerGift = 5;

int Remote(const char* key) {
    return int(std::clamp<int64_t>(FireBaseHelper::Instance().GetIntValue(key), INT_MIN, INT_MAX));
}

}  // namespace

std::string AdsModule::GetKey() const {
    return GlobalConfig::AdsDBName;
}

bool AdsModule::Load() {
    const bool isNew = JsonEncryptData::Load();
    if (isNew) {
        NextTime = TimeUtil::Tomorrow();
        Save();
    } else {
        CheckReset();
    }
    if (TurnNum > 0) {
        TurnTableAllNum = TurnProgress = TurnNum;
        LogHelp::LogDebug(LogLabel::System, "adsmodule: {} {}", TurnNum, TurnTableAllNum);
        TurnNum = 0;
        Save();
    }
    LogHelp::LogDebug(LogLabel::System, "adsmodule: {} {}", TurnProgress, TurnTableAllNum);
    return isNew;
}

void AdsModule::Validate() {
    TurnProgress = std::max(TurnProgress, 0);  // no new day resets it
}

int AdsModule::Watched(FreeVideo kind) const {
    return this->*Kinds[size_t(kind)].count;
}

int AdsModule::Limit(FreeVideo kind) const {
    const char* limit = Kinds[size_t(kind)].limit;
    return limit ? Remote(limit) : PlayOnLimit;
}

int64_t AdsModule::WaitsUntil(FreeVideo kind) const {
    return kind == FreeVideo::Gacha ? NextGachaTime : kind == FreeVideo::Turntable ? NextTurnTime : UnixTime();
}

void AdsModule::Count(FreeVideo kind) {
    (this->*Kinds[size_t(kind)].count)++;
    if (kind == FreeVideo::Gacha) {
        NextGachaTime = TimeUtil::Now() + Remote(RemoteVideoAdsKey::GachaCoolTime);
    } else if (kind == FreeVideo::Turntable) {
        SetTurnTime();
        if (++TurnProgress % TurnsPerGift == 0) IsGetTurnGift = false;
        auto& settings = Setting();
        // No need to auto-open the wheel again today.
        if (settings.TurnTablePopTime < TimeUtil::Now()) settings.SetTurntablePopTime(TimeUtil::Tomorrow());
    }
    Save();
    if (kind == FreeVideo::Gold) EnumEvent::Dispatch(EventDefine::AdsWatchNumChange);
}

void AdsModule::SetAdsShown() {
    Store(IsShownAds, true);
}

void AdsModule::ClearPlayOnAdsNum() {
    Store(PlayOnAdsNum, 0);
}

bool AdsModule::HasPlayOnMoreNum() const {
    const int more = Remote(RemoteVideoAdsKey::PlayOnMoreNum);
    return more >= Limit(FreeVideo::FiveMoves) || FreeFiveMovesNum < more;
}

bool AdsModule::IsOldPlayerPlayOn() const {
    constexpr int FirstWithNewOffer = 1055;
    return Setting().AdsAppCode < FirstWithNewOffer;
}

bool AdsModule::IsTurnGiftDue() const {
    return TurnProgress > 0 && TurnProgress % TurnsPerGift == 0 && !IsGetTurnGift;
}

void AdsModule::SetTurnTime() {
    Store(NextTurnTime, TimeUtil::Now() + Remote(RemoteVideoAdsKey::TurnTableCoolTime));
}

void AdsModule::MarkClaimTurntableGift() {
    IsGetTurnGift = true;
    TurnProgress = 0;
    Save();
}

bool AdsModule::IsGachaDouble() const {
    return DoubleGachaNum == DoubleGacha;
}

void AdsModule::SetNeedToClearGacha(bool value) {
    Store(NeedToClearDoubleGacha, value);
}

void AdsModule::ClearDoubleGacha() {
    DoubleGachaNum = 0;
    NeedToClearDoubleGacha = false;
    Save();
}

void AdsModule::AddDoubleGachaProgress() {
    if (IsGachaDouble()) return SetNeedToClearGacha(true);
    DoubleGachaNum++;
    Save();
}

void AdsModule::CheckReset() {
    if (TimeUtil::Now() >= NextTime) ResetData();
}

void AdsModule::ResetAdNum() {
    FreeGoldNum = FreeLivesNum = FreeFiveMovesNum = FreeBoosterNum = FreeSkillNum = 0;
}

void AdsModule::ResetGachaNum() {
    GachaAdsNum = 0;
    ClearDoubleGacha();
}

void AdsModule::ResetData() {
    NextTime = TimeUtil::Tomorrow();
    ResetAdNum();
    AdsStartJokerNum = DoubleCoinsAdsNum = GachaAdsNum = DoubleGachaNum = TurnTableAllNum = 0;
    NextTurnTime = 0;
    IsGetTurnGift = NeedToClearDoubleGacha = false;
    Save();
    EnumEvent::Dispatch(EventDefine::AdsWatchNumChange);
}

AdsModule& Ads() {
    return DataManager::Get<AdsModule>();
}
