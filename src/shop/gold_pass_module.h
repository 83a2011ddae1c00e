// Bought once, the gold pass pays coins each day that the player comes for them.
#pragma once
#include <cstdint>

#include "foundation/saves/json_encrypt_data.h"

struct GoldPassFields {
    bool IsDid = false;          // bought once; the days left are items in the inventory
    bool IsPopGoldPass = false;  // it was offered
    int64_t GetTime = 0;         // Unix seconds from which the next day can be claimed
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
    static bool IsForSale();     // at the player's level
    int GetGoldPassNum() const;  // days left
    bool CouldToGetEveryCoins() const;
    bool IsClaimedToday() const;  // and there are days left
    int ClaimToday();             // answers the coins, 0 when nothing is due
};
