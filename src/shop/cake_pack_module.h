// Sweets for two days: certain levels arm the offer, its page begins it.
#pragma once
#include <cstdint>

#include "foundation/json_encrypt_data.h"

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

    bool IsOpenedByLevel(int level) const;  // once it is won
    void SetCanShowInPlayOn(bool able);
    void Begin();          // what was armed; the same pack again, for two more days, when it runs already
    void CloseCakePack();  // tells nobody
    void CloseWhenOver();  // and tells everybody
    IAPProductID Product() const;

private:
    int ReturnCakeLevelByPurchase() const;
};
