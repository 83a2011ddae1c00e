// The cake pack, an offer of 48 hours: certain won levels arm it, and it starts when its popup opens.
#pragma once
#include <cstdint>

#include "foundation/saves/json_encrypt_data.h"

enum class IAPProductID;

struct CakePackFields {
    int CakeLevel = 1;             // 1 to 5, by the highest price paid so far
    bool CanOpenActivity = false;  // the offer begins when its page opens next
    bool IsOpenCakePack = false;
    int64_t CakeFinishTime = 0;  // Unix seconds
};

class CakePackModule : public SavedFields<CakePackFields> {
public:
    std::string GetKey() const override;

    void SetCanShowInPlayOn(bool able);
    void OpenCakePack();
    void ContinueCakePack();  // another 48 hours at the same tier
    void CloseCakePack();     // dispatches nothing
    void CloseWhenOver();     // and dispatches CakePackFinish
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
