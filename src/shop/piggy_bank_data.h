// Saved state of the piggy bank. Won levels add coins; buying it pays them all out. Times are Unix seconds.
#pragma once
#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/unix_time.h"

enum class IAPProductID;

struct PiggyBankFields {
    int PiggyLevel = 1;  // 1 to 4
    int CurBankCoin = 0;
    bool IsPiggy = false;          // unlocked
    bool IsFirstPurchase = false;  // became purchasable, and the popup hasn't shown that yet
    bool IsFirstMax = false;       // became full, and the popup hasn't shown that yet
    UnixTime PopPiggyTime;         // earliest time at which the popup opens automatically again
    bool IsMax = false;
    bool IsBuyPiggySuceess = false;  // bought, and its coins are still to be paid out
    UnixTime PiggyGoldTime;          // earliest time at which the deposit animation plays again
};

class PiggyBankData : public SavedFields<PiggyBankFields> {
public:
    std::string GetKey() const override;

    static int ReturnLevelByProductId(IAPProductID product);
    bool IsOpenPiggy() const { return IsPiggy; }
    bool CanBuyPiggyBank() const;

    void InitPiggyBankValue() { SetPiggyLevelAndCoins(1, 0); }
    void FirstOpenPigCallBack();
    int SaveCoinInBank(int coins);  // returns the amount that fit
    void SetPiggyLevelAndCoins(int level, int coins);
    void SetCoinsInPiggyBank(int coins) { Store(CurBankCoin, coins); }
    void ClearCoinInBank();

    void SetNextPiggyPopTime();  // this and the next set the time to the next midnight
    void SetNextPiggyGoldTime();
    void FirstPurchaseCallBack() { Store(IsFirstPurchase, false); }
    void FirstMaxCallBack();

    void SetIsBuyPiggySuceess(bool isSuceess) { Store(IsBuyPiggySuceess, isSuceess); }
    void PiggyBankUpLevel();
    int PayOut();  // grants the coins of a bought bank and moves to the next tier; returns the coins

    // For the developer panel
    void ResetPiggyDataGM() { Store<PiggyBankFields>(*this, {}); }
    void SetPigLevel(int level);  // unlocks and empties it
    void GmSetCoins(int coins);   // as if they had been won

protected:
    std::string Read(const Value& from) override;
};

PiggyBankData& PiggyBank();
