// Won levels put coins into the piggy bank; whoever buys it gets them all. Times are Unix seconds.
#pragma once
#include <cstdint>

#include "foundation/saves/json_encrypt_data.h"

enum class IAPProductID;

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

    static int ReturnLevelByProductId(IAPProductID product);
    bool IsOpenPiggy() const { return IsPiggy; }
    bool CanBuyPiggyBank() const;

    void InitPiggyBankValue() { SetPiggyLevelAndCoins(1, 0); }
    void FirstOpenPigCallBack();
    int SaveCoinInBank(int coins);  // returns how many fitted in
    void SetPiggyLevelAndCoins(int level, int coins);
    void SetCoinsInPiggyBank(int coins) { Store(CurBankCoin, coins); }
    void ClearCoinInBank();

    void SetNextPiggyPopTime();  // both: the next midnight
    void SetNextPiggyGoldTime();
    void FirstPurchaseCallBack() { Store(IsFirstPurchase, false); }
    void FirstMaxCallBack();

    void SetIsBuyPiggySuceess(bool isSuceess) { Store(IsBuyPiggySuceess, isSuceess); }
    void PiggyBankUpLevel();
    int PayOut();  // grants the coins of a bought bank and moves to the next tier; returns the coins

    // For the developer panel
    void ResetPiggyDataGM() { Store<PiggyBankFields>(*this, {}); }
    void SetPigLevel(int level);  // open and empty
    void GmSetCoins(int coins);   // as if they had been won

protected:
    std::string Read(const Value& from) override;
};
