// Sends ad revenue as analytics events: one per impression, and a total each time it reaches a cent.
#pragma once
#include "services/sdk/admob_sdk.h"
#include "services/sdk/iron_source_plugin.h"

namespace AdPaidEvent {

inline bool Enabled = true;  // the wrappers ask their SDKs for paid events only while it is set

void OnPaidEventAdmob(AdmobPaidValue paid);
void OnPaidEventIronSource(AdPaidValue paid);

}  // namespace AdPaidEvent
