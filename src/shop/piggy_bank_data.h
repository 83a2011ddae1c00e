// Won levels put coins into the piggy bank; whoever buys it gets them all. Times are Unix seconds.
#pragma once
#include <cstdint>

#include "foundation/json_encrypt_data.h"

struct PiggyBankBase;

struct PiggyBankFields {
    int PiggyLevel = 1;  // 1 to 4
    int CurBankCoin = 0;
    bool IsPiggy = false;          // it is open for this player
    bool IsFirstPurchase = false;  // it can be bought now, and its page hasn't said so yet
    bool IsFirstMax = false;       // it is full now, and its page hasn't said so yet
    int64_t PopPiggyTime = 0;      // its page opens by itself from then on
    bool IsMax = false;
    bool IsBuyPiggySuceess = false;  // bought, and its coins are still to be paid out
    int64_t PiggyGoldTime = 0;       // coins put in are shown from then on
};

class PiggyBankData : public SavedFields<PiggyBankFields> {
public:
    std::string GetKey() const override;

    const PiggyBankBase& Conf() const;  // of its level
    bool CanBuyPiggyBank() const;
    int SaveCoinInBank(int coins);  // answers how many found room
    void SetNextPiggyPopTime();
    void PageWasSeen();  // what it had to say is said; a full one comes back by itself tomorrow
    void SetPiggyLevelAndCoins(int level, int coins);
    // Bought: pays out what it holds and puts the next one in its place. Answers the coins.
    int PayOut();

protected:
    std::string Read(const Value& from) override;
};
