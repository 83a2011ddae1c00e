#include "services/ads_module.h"

#include "core/event_bus.h"
#include "core/time_util.h"
#include "foundation/data_manager.h"
#include "foundation/fire_base_helper.h"
#include "foundation/saved_fields.h"
#include "foundation/setting_data.h"

namespace {

const RegisterRecord<AdsModule> Registered;

const struct {
    int AdsFields::*count;
    const char* limit;  // a remote value
} Kinds[] = {
    // by FreeVideo
    {&AdsFields::FreeGoldNum, "video_ad_store_coin"},
    {&AdsFields::FreeLivesNum, "video_ad_free_lives"},
    {&AdsFields::FreeFiveMovesNum, "video_ad_play_on"},
    {&AdsFields::FreeBoosterNum, "video_ad_free_booster"},
    {&AdsFields::FreeSkillNum, "video_ad_free_skillpower"},
    {&AdsFields::AdsStartJokerNum, "video_ad_magichat_start_num"},
    {&AdsFields::DoubleCoinsAdsNum, "video_ad_double_coins_num"},
    {&AdsFields::GachaAdsNum, "video_ad_gacha_num"},
    {&AdsFields::TurnTableAllNum, "video_ad_lucky_spin"},
    {&AdsFields::PlayOnAdsNum, nullptr},
};
constexpr int PlayOnLimit = 3, DoubleGacha = 3, TurnsPerGift = 5;

int Remote(const char* key) {
    return int(FireBaseHelper::Instance().GetIntValue(key));
}

}  // namespace

std::string AdsModule::GetKey() const {
    return "ads";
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
        TurnNum = 0;
        Save();
    }
    return isNew;
}

int AdsModule::Watched(FreeVideo kind) const {
    return this->*Kinds[size_t(kind)].count;
}

int AdsModule::Limit(FreeVideo kind) const {
    const char* limit = Kinds[size_t(kind)].limit;
    return limit ? Remote(limit) : PlayOnLimit;
}

int64_t AdsModule::WaitsUntil(FreeVideo kind) const {
    return kind == FreeVideo::Gacha ? NextGachaTime : kind == FreeVideo::Turntable ? NextTurnTime : 0;
}

void AdsModule::Count(FreeVideo kind) {
    (this->*Kinds[size_t(kind)].count)++;
    if (kind == FreeVideo::Gacha) {
        NextGachaTime = TimeUtil::Now() + Remote("video_ad_gacha_cooltime");
    } else if (kind == FreeVideo::Turntable) {
        NextTurnTime = TimeUtil::Now() + Remote("video_ad_turntable_cooltime");
        if (++TurnProgress % TurnsPerGift == 0) IsGetTurnGift = false;
        auto& settings = DataManager::Get<SettingData>();
        if (settings.TurnTablePopTime < TimeUtil::Now()) {  // today it needn't open by itself any more
            settings.TurnTablePopTime = TimeUtil::Tomorrow();
            settings.Save();
        }
    }
    Save();
    if (kind == FreeVideo::Gold) EnumEvent::Dispatch(EventDefine::AdsWatchNumChange);
}

void AdsModule::ClearPlayOnAdsNum() {
    PlayOnAdsNum = 0;
    Save();
}

bool AdsModule::HasPlayOnMoreNum() const {
    const int more = Remote("video_ad_play_on_more");
    return more >= Limit(FreeVideo::FiveMoves) || FreeFiveMovesNum < more;
}

bool AdsModule::IsOldPlayerPlayOn() const {
    constexpr int FirstWithNewOffer = 1055;
    return DataManager::Get<SettingData>().AdsAppCode < FirstWithNewOffer;
}

bool AdsModule::IsTurnGiftDue() const {
    return TurnProgress > 0 && TurnProgress % TurnsPerGift == 0 && !IsGetTurnGift;
}

void AdsModule::MarkClaimTurntableGift() {
    IsGetTurnGift = true;
    TurnProgress = 0;
    Save();
}

bool AdsModule::IsGachaDouble() const {
    return DoubleGachaNum == DoubleGacha;
}

void AdsModule::ClearDoubleGacha() {
    DoubleGachaNum = 0;
    NeedToClearDoubleGacha = false;
    Save();
}

void AdsModule::AddDoubleGachaProgress() {
    if (IsGachaDouble()) {
        NeedToClearDoubleGacha = true;
    } else {
        DoubleGachaNum++;
    }
    Save();
}

void AdsModule::CheckReset() {
    if (TimeUtil::Now() >= NextTime) ResetData();
}

void AdsModule::ResetData() {
    NextTime = TimeUtil::Tomorrow();
    FreeGoldNum = FreeLivesNum = FreeFiveMovesNum = FreeBoosterNum = FreeSkillNum = 0;
    AdsStartJokerNum = DoubleCoinsAdsNum = GachaAdsNum = DoubleGachaNum = TurnTableAllNum = 0;
    NextTurnTime = 0;
    IsGetTurnGift = NeedToClearDoubleGacha = false;
    Save();
}
