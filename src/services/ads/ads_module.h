// How many rewarded videos were watched today, each kind on its own, and when some may come again (Unix seconds).
#pragma once
#include <cstdint>

#include "foundation/saves/json_encrypt_data.h"

struct AdsFields {
    int64_t NextTime = 0;  // the next daily reset
    int FreeGoldNum = 0;
    int FreeLivesNum = 0;
    int FreeFiveMovesNum = 0;
    int FreeBoosterNum = 0;
    int FreeSkillNum = 0;
    int64_t NextTurnTime = 0;
    int TurnNum = 0;  // of older versions; counts in the next two now
    int TurnTableAllNum = 0;
    int TurnProgress = 0;  // towards the wheel's gift; goes on from day to day
    bool IsGetTurnGift = false;
    bool IsShownAds = false;  // a rewarded video has been available at least once
    int PlayOnAdsNum = 0;     // in the present out-of-moves offer
    int AdsStartJokerNum = 0;
    int DoubleCoinsAdsNum = 0;
    int GachaAdsNum = 0;
    int DoubleGachaNum = 0;
    bool NeedToClearDoubleGacha = false;
    int64_t NextGachaTime = 0;
};

enum class FreeVideo {  // what the player gets for one
    Gold,
    Lives,
    FiveMoves,
    Booster,
    Skill,
    MagicHat,
    DoubleCoins,
    Gacha,
    Turntable,
    PlayOn  // in one out-of-moves offer, not a day
};

class AdsModule : public SavedFields<AdsFields> {
public:
    std::string GetKey() const override;
    bool Load() override;
    void OnANewDay() override { ResetData(); }

    int Watched(FreeVideo kind) const;
    int Limit(FreeVideo kind) const;
    bool HasLeft(FreeVideo kind) const { return Watched(kind) < Limit(kind); }
    int64_t WaitsUntil(FreeVideo kind) const;  // when the next one may be watched; 0: at once
    void Count(FreeVideo kind);                // one more was watched

    void SetAdsShown();
    void ClearPlayOnAdsNum();
    bool HasPlayOnMoreNum() const;   // going on still brings the larger reward
    bool IsOldPlayerPlayOn() const;  // keeps the older offer to go on
    bool IsTurnGiftDue() const;      // the wheel's, after five spins
    void SetTurnTime();              // the wait for the next spin begins now
    void MarkClaimTurntableGift();
    void AddDoubleGachaProgress();  // towards a pull that counts twice, which is due at 3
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
