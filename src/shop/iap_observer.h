// What each product gives.
#pragma once
struct IAPTransaction;
enum class IAPProductID;

namespace IAPObserver {

// Grants what was paid and reports it. The player sees it later (no_shown_controller.h).
void GrantTransaction(const IAPTransaction& bought);
void GrantProduct(IAPProductID id);  // the same as a present: nothing was paid

}  // namespace IAPObserver
