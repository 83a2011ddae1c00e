// The time that the player can't set: asked from a time server, then moved on by the device's boot clock. The servers
// are the service settings time.url1 to time.url4. While none is set, the device's clock stands in; the service option
// "time" makes it "failed" or "slow" (5 s).
#pragma once
#include "engine/base/delegate.h"

namespace VLDateOnline {

// Does nothing while a fetch runs. A server that doesn't answer in so many seconds is passed over for the next.
void UpdateServerTime(float timeout);
bool IsUpdating();
bool IsUpdated();     // once a server has answered in this run
double ServerDate();  // seconds since 1970; the device's before that

// Called in a later frame than the fetch began. Adding one that is there already changes nothing.
void AddSuccessListener(const Delegate<void(double)>& listener);
void AddFailureListener(const Action& listener);
void RemoveSuccessListener(const Delegate<void(double)>& listener);
void RemoveFailureListener(const Action& listener);

}  // namespace VLDateOnline
