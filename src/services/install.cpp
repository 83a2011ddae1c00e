#include "services/install.h"

#include <fmt/core.h>

#include "engine/platform/application.h"
#include "engine/platform/http.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/neighbours.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/sdk.h"
#include "services/ads/ad_manager.h"
#include "services/local/local_phone.h"
#include "services/local/local_sdks.h"
#include "ui/neighbours.h"

namespace {

// For the support mail: which networks froze the app, whether consent is missing, and the analytics id.
std::string SupportCode() {
    const AdManager& ads = AdManager::Instance();
    return fmt::format("{:d}{:d},{:d},{}", ads.IsAdMobANR(), ads.IsIronSourceANR(),
                       !ads.IsUMPConsentObtainedAndAccepted(), TAManager::GetDistinctId());
}

}  // namespace

void InstallServices() {
    // The stand-ins. services/sdk/README.md tells how to use a real service.
    MakeSdk<AdmobSdk> = MakeLocalAdmob;
    MakeSdk<IronSourcePlugin> = MakeLocalIronSource;
    MakeSdk<ConsentPlatform> = MakeLocalConsentPlatform;
    MakeSdk<ConsentAdapters> = MakeLocalConsentAdapters;
    MakeSdk<AnalyticsService> = MakeLocalAnalytics;
    MakeSdk<AppAnalytics> = MakeLocalAppAnalytics;
    MakeSdk<RemoteConfigService> = MakeLocalRemoteConfig;
    MakeSdk<PurchaseService> = MakeLocalStore;

    Neighbours::hasAdChoices = [] { return AdManager::Instance().IsUMPConsentOptionsRequired(); };
    Neighbours::isAdDisabled = [] { return AdManager::Instance().IsAdDisabled(); };
    Neighbours::supportCode = SupportCode;
}

void ConnectToOutside() {
    SetPhone(MakeLocalPhone(!IsDriven()));
    if (!IsDriven()) SetHttp(MakeHttpClient());
}

void FetchRemoteConfig() {
    FireBaseHelper::Instance().Init();
}
