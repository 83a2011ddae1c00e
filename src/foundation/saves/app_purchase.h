// Saved record: the player's largest in-app purchase.
#pragma once
#include "foundation/saves/json_encrypt_data.h"

struct AppPurchaseFields {
    float MaxPurchase = 0;  // the highest price paid, in US dollars
};

class AppPurchase : public SavedFields<AppPurchaseFields> {
public:
    std::string GetKey() const override;
    void Raise(float price) {
        if (price > MaxPurchase) Store(MaxPurchase, price);
    }
};

AppPurchase& Spending();
