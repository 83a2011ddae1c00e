// In-app purchase fulfilment: grants the contents of a paid product.
#pragma once
#include <optional>

#include "foundation/analytics/ta_events.h"

enum class IAPProductID;

struct IAPTransaction {
    IAPProductID ProductID{};
    int Quantity = 1;
    std::optional<TAEventPay> EventPay;  // attached when the purchase began
};

namespace IAPObserver {

// Grants the product and sends the analytics events. The reward animation plays later (no_shown_controller.h).
void GrantTransaction(const IAPTransaction& bought);

}  // namespace IAPObserver
