// Server time, which the player can't change: fetched once, then advanced by the device's boot clock. The servers are
// the service settings time.url1 to time.url4. If there are no servers, the device clock stands in; the service option
// "time" simulates a "failed" or "slow" (5 s) fetch.
#pragma once
#include "engine/base/delegate.h"

namespace VLDateOnline {

// Does nothing while a fetch is in progress. After `timeout` seconds without a response, the next server is tried.
void UpdateServerTime(float timeout);
bool IsUpdating();
bool IsUpdated();     // true once a fetch has succeeded in this session
double ServerDate();  // Unix seconds; device time until IsUpdated()

// Listeners are called in a later frame than UpdateServerTime. Duplicates are ignored.
void AddSuccessListener(const Delegate<void(double)>& listener);
void AddFailureListener(const Action& listener);
void RemoveSuccessListener(const Delegate<void(double)>& listener);
void RemoveFailureListener(const Action& listener);

}  // namespace VLDateOnline
