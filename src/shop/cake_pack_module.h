// Saved state of the cake pack, a 48-hour offer. Winning certain levels arms it; it starts when its popup opens.
#pragma once
#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/unix_time.h"

enum class IAPProductID;

struct CakePackFields {
    int CakeLevel = 1;             // 1 to 5, by the highest price paid so far
    bool CanOpenActivity = false;  // armed: the offer starts the next time its popup opens
    bool IsOpenCakePack = false;
    UnixTime CakeFinishTime;
};

class CakePackModule : public SavedFields<CakePackFields> {
public:
    std::string GetKey() const override;

    void SetCanShowInPlayOn(bool able);
    void OpenCakePack();
    void ContinueCakePack();  // another 48 hours at the same tier
    void CloseCakePack();     // dispatches no event
    void CloseWhenOver();     // if it has expired, closes it and dispatches CakePackFinish
    IAPProductID Product() const;

    // For the developer panel
    void GmSetFinishTimeIn(int seconds);
    void GmSetCakePackLevel(int level) { Store(CakeLevel, level); }

private:
    int ReturnCakeLevelByPurchase() const;
};

namespace CakePackHelper {

IAPProductID GetCakeProductID(int cakeLevel);
bool IsCakePageOpenByLevel(int level);  // winning it arms the offer

}  // namespace CakePackHelper

CakePackModule& CakePack();
