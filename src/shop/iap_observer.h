// What each product gives.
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

// Grants what was paid and reports it. The player sees it later (no_shown_controller.h).
void GrantTransaction(const IAPTransaction& bought);

}  // namespace IAPObserver
