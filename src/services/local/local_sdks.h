// Local stand-ins for the outside services. Service options (`set` in a drive script) say how they behave:
//   ads.video    "watched" to the end, "late": with the reward after the close, "dismissed" too soon, "failed" to open;
//                "none": loads fail, "stall": loads never end, "expired": loaded ads can't be shown, "offline": the
//                network doesn't start. In a window the player decides
//   ads.length   seconds that a video lasts (default 5)
//   ads.late     seconds between the close and a late reward (default 0.2)
//   ads.freeze   seconds for which the network claims to have blocked the main thread, at its start and at each load
//   ads.revenue  US dollars that each ad pays
//   ads.consent  "free": no consent is needed, "ask", "broken": the form fails to show, "stall": the platform never
//                responds, "unsupported": no consent platform, "second-only": the device lacks the first ad network
//   remote       "ok", "unavailable": the dependency check fails, "failed": the fetch fails, "stall": it never ends
//   store.purchase  "bought", "cancelled", "offline", "failed", "approved-later": paid only after it has failed,
//                   as with a parent's consent; otherwise the player decides on a sheet
//   store.prices    "failed", or the price returned for every product: "9,99 zł", or with its currency and amount,
//                   "109.99 د.إ. = AED 109.99"; by default no prices are returned
//   ads.delay, consent.delay, remote.delay, store.delay
//                seconds until an ad or the consent form has loaded, the remote values are fetched, the store answers
//                (default 0.9, 1, 0 and 0.7)
// The ad and consent stand-ins log their calls as debug lines that begin with "sdk: ".
#pragma once
#include <memory>
#include <string>

#include "engine/data/value.h"

class AdmobSdk;
class AnalyticsService;
class AppAnalytics;
class ConsentAdapters;
class ConsentPlatform;
class IronSourcePlugin;
class PurchaseService;
class RemoteConfigService;

std::unique_ptr<AdmobSdk> MakeLocalAdmob();
std::unique_ptr<IronSourcePlugin> MakeLocalIronSource();
std::unique_ptr<ConsentPlatform> MakeLocalConsentPlatform();
std::unique_ptr<ConsentAdapters> MakeLocalConsentAdapters();
std::unique_ptr<AnalyticsService> MakeLocalAnalytics();
std::unique_ptr<AppAnalytics> MakeLocalAppAnalytics();
std::unique_ptr<RemoteConfigService> MakeLocalRemoteConfig();
std::unique_ptr<PurchaseService> MakeLocalStore();  // keeps its orders in "store.json" in the save folder

// The remote config stand-in reads "remote.json" in the save folder. These write that file and activate the new values
// at once.
void SetRemoteValues(const Value& values);  // all other keys have their defaults
void SetRemoteValue(const std::string& key, Value value);
