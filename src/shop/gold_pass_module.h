// Saved state of the gold pass: a purchase that lets the player claim coins once a day for a number of days.
#pragma once
#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/unix_time.h"

struct GoldPassFields {
    bool IsDid = false;          // has been bought; the days left are an inventory item
    bool IsPopGoldPass = false;  // the offer popup has been shown
    UnixTime GetTime;            // Unix seconds from which the next day can be claimed
};

class GoldPassModule : public SavedFields<GoldPassFields> {
public:
    std::string GetKey() const override;
    void InitDefaultData() override;

    void BuyGoldPass() { Store(IsDid, true); }
    void IsPopGoldPassView() { Store(IsPopGoldPass, true); }
    void SetNextGetTime();
    void SubGoldPassNum();
    void SubGoldPassCD() { Store(GetTime, 0); }  // for the developer panel
    bool IsHaveGoldPassNum() const { return GetGoldPassNum() > 0; }
    static bool IsForSale();     // unlocked at the player's level
    int GetGoldPassNum() const;  // days left
    bool CouldToGetEveryCoins() const;
    bool IsClaimedToday() const;  // false if no days are left
    int ClaimToday();             // grants today's coins and returns the amount; 0 if nothing is due
};

GoldPassModule& GoldPass();
