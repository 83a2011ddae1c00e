#include "services/ads/ad_start.h"

#include "core/device.h"
#include "core/event_bus.h"
#include "engine/base/log.h"
#include "engine/scene/world.h"
#include "engine/time/clocks.h"
#include "foundation/cache.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "services/ads/ad_manager.h"
#include "services/ads/ads_mgr.h"
#include "services/ads/ads_module.h"
#include "services/install.h"

namespace {

bool HasReached(const char* levelSetting) {
    return User().Level >= GlobalConf::GetInt(levelSetting);
}

bool IsRemoteActive() {
    return FireBaseHelper::Instance().IsActivated();
}

// Ads are muted while the music is off.
struct MuteWithMusic : Singleton<MuteWithMusic> {
    MuteWithMusic() { EnumEvent::Register(EventDefine::MusicOnOff, {this, &MuteWithMusic::Update}); }
    void Update() { AdManager::Instance().SetMute(!Setting().MusicFlag); }
};

AdManager& StartedAds(const char* caller) {
    AdManager& ads = AdManager::Instance();
    if (!ads.IsInited()) {
        LogDebug("{} Start Init ", caller);
        ads.Init();
    }
    return ads;
}

void TryPrepareVideo() {
    if (!Ads().IsShownAds && !HasReached(GlobalConfig::AdsOpenLevel)) return;
    AdManager& ads = StartedAds("TryPrepareVideo");
    if (!ads.IsVideoCached(true) && !ads.IsVideoLoading()) ads.PrepareVideo();
}

void TryPrepareInterstitial() {
    if (!HasReached(GlobalConfig::InterstitialAdsUnlock)) return;
    AdManager& ads = StartedAds("TryPrepareInterstitial");
    if (!ads.IsInterstitialCached(true) && !ads.IsInterstitialLoading()) ads.PrepareInterstitial();
}

// Waits for the remote config, which selects the ad network, before starting ads. Destroyed with the home scene.
class RetryInitAds final : public Component {
public:
    void OnStart() override { Run(Retry()); }

private:
    Routine Retry() {
        constexpr int Waits = 10;
        for (int i = 0; i < Waits && !IsRemoteActive(); i++) co_await Seconds(3);
        if (AdManager::Instance().IsInited()) co_return;
        TryPrepareVideo();
        TryPrepareInterstitial();
    }
};

}  // namespace

bool IsTooEarlyForAds() {
    return Device::IsSuperLow() && DeviceTime().RealSeconds() < 60;
}

void InitAds() {
    MuteWithMusic::Instance().Update();
    if (!Ads().IsShownAds || Device::IsSuperLow()) return;
    if (!IsRemoteActive()) return LogDebug("InitAds IsActivated ");
    LogDebug("InitAds");
    AdManager& ads = AdManager::Instance();
    ads.Init();
    ads.PrepareVideo();
    if (HasReached(GlobalConfig::InterstitialAdsUnlock)) ads.PrepareInterstitial();
}

void InitAdsForOldPlayers() {
    constexpr int FirstBuildWithGate = 1024;
    auto& record = Ads();
    if (Cache.IsFirstOpen || Setting().AdsAppCode >= FirstBuildWithGate || record.IsShownAds) return;
    record.SetAdsShown();
    InitAds();
}

void PrepareAds() {
    AdsMgr::Instance();  // creating it registers its listeners
    if (IsTooEarlyForAds()) return;
    if (IsRemoteActive()) {
        TryPrepareVideo();
        TryPrepareInterstitial();
    } else {
        LogDebug("MainSceneInit Start IsActivated ");
        Node::Make("RetryInitAds", World::Scene())->Add<RetryInitAds>();
    }
}
