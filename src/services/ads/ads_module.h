// Saved counters of rewarded videos: how many of each kind were watched today, and their cooldowns (Unix seconds).
#pragma once
#include <cstdint>

#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/unix_time.h"

struct AdsFields {
    UnixTime NextTime;  // the next daily reset
    int FreeGoldNum = 0;
    int FreeLivesNum = 0;
    int FreeFiveMovesNum = 0;
    int FreeBoosterNum = 0;
    int FreeSkillNum = 0;
    UnixTime NextTurnTime;
    int TurnNum = 0;  // legacy; Load migrates it to the next two fields
    int TurnTableAllNum = 0;
    int TurnProgress = 0;  // towards the wheel's gift; not reset daily
    bool IsGetTurnGift = false;
    bool IsShownAds = false;  // a rewarded video has been available at least once
    int PlayOnAdsNum = 0;     // in the current out-of-moves offer
    int AdsStartJokerNum = 0;
    int DoubleCoinsAdsNum = 0;
    int GachaAdsNum = 0;
    int DoubleGachaNum = 0;
    bool NeedToClearDoubleGacha = false;
    UnixTime NextGachaTime;
};

enum class FreeVideo {  // what a video rewards
    Gold,
    Lives,
    FiveMoves,
    Booster,
    Skill,
    MagicHat,
    DoubleCoins,
    Gacha,
    Turntable,
    PlayOn  // counted per out-of-moves offer, not per day
};

class AdsModule : public SavedFields<AdsFields> {
public:
    std::string GetKey() const override;
    bool Load() override;
    void Validate() override;
    void OnANewDay() override { ResetData(); }

    int Watched(FreeVideo kind) const;
    int Limit(FreeVideo kind) const;
    bool HasLeft(FreeVideo kind) const { return Watched(kind) < Limit(kind); }
    int64_t WaitsUntil(FreeVideo kind) const;  // end of the cooldown; 0 if the kind has no cooldown
    void Count(FreeVideo kind);                // records one watched video

    void SetAdsShown();
    void ClearPlayOnAdsNum();
    bool HasPlayOnMoreNum() const;   // continuing a level still gives the larger reward
    bool IsOldPlayerPlayOn() const;  // the player keeps the older play-on offer
    bool IsTurnGiftDue() const;      // the wheel's gift, after five spins
    void SetTurnTime();              // starts the cooldown of the next spin
    void MarkClaimTurntableGift();
    void AddDoubleGachaProgress();  // at 3 the next pull counts double
    bool IsGachaDouble() const;
    void SetNeedToClearGacha(bool value);
    void ClearDoubleGacha();

    void CheckReset();  // resets the daily counters once midnight has passed
    void ResetData();

    // For the developer panels
    void ResetAdNum();  // the first five daily counters, without saving
    void ResetMagicAdsNum() { Store(AdsStartJokerNum, 0); }
    void SetNextGachaTime() { Store(NextGachaTime, 0); }
    void ResetGachaNum();
};

AdsModule& Ads();
