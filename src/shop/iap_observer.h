// What each product gives.
#pragma once
struct IAPTransaction;

namespace IAPObserver {

// Grants what was paid and reports it. The player sees it later (no_shown_controller.h).
void GrantTransaction(const IAPTransaction& bought);

}  // namespace IAPObserver
