#include "services/ads_mgr.h"

#include <fmt/core.h>

#include "core/device.h"
#include "core/event_bus.h"
#include "engine/time/clocks.h"
#include "foundation/app_info.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "foundation/fire_base_helper.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/neighbours.h"
#include "foundation/ta_manager.h"
#include "foundation/user_module.h"
#include "services/ad_data.h"
#include "services/ad_manager.h"
#include "services/ads_module.h"
#include "services/install.h"
#include "services/watch_ads_btn.h"

namespace {

// Which networks made the game stand still, whether advertisements may not suit the player, and the reports' id.
std::string SupportCode() {
    const AdData data = ReadAdData();
    const auto isCritical = [](const AdData::Record& network) { return int(network.rate == AdUserANRRate::Critical); };
    const bool isAccepted = AdManager::Instance().Consent().Answer() == AdUMPConsentStatus::Consent;
    return fmt::format("{}{},{},{}", isCritical(data.admob), isCritical(data.ironSource), int(!isAccepted),
                       TAManager::GetDistinctId());
}

}  // namespace

AdsMgr::AdsMgr() {
    AdManager& ads = AdManager::Instance();
    ads.On(AdListenerType::VideoDidCache).Add({this, &AdsMgr::OnCached});
    ads.On(AdListenerType::VideoCompleted).Add({this, &AdsMgr::OnCompleted});
    ads.On(AdListenerType::VideoDidDismiss).Add({this, &AdsMgr::OnDismissed});
    ads.On(AdListenerType::VideoShowFailed).Add({this, &AdsMgr::OnShowFailed});
    ads.On(AdListenerType::UMPConsentDidObtain).Add({this, [this] {
                                                         DataManager::Get<AppInfo>().DidUMPConsentObtain();
                                                         ResetStatus();
                                                     }});
}

bool AdsMgr::IsOpenAds() {
    return DataManager::Get<UserModule>().Level >= GlobalConf::GetInt(GlobalConfig::AdsOpenLevel);
}

bool AdsMgr::IsVideoReady() const {
    return AdManager::Instance().IsCached(AdKind::Video);
}

void AdsMgr::TryPrepare() {
    constexpr double WeakDevicesBegin = 60;  // seconds after the start
    if (Device::IsSuperLow() && DeviceTime().RealSeconds() < WeakDevicesBegin) return;
    if (!IsOpenAds() || !FireBaseHelper::Instance().IsActivated()) return;  // remote values choose the network
    const bool isInterstitialLocked = RuntimeData::InterstitialIsLock(DataManager::Get<UserModule>().Level);
    AdManager& ads = AdManager::Instance();
    for (const AdKind kind : {AdKind::Video, AdKind::Interstitial}) {
        if (kind == AdKind::Interstitial && isInterstitialLocked) continue;
        if (!ads.IsLoading(kind) && !ads.IsCached(kind)) ads.Prepare(kind);
    }
}

void AdsMgr::AddWatcher(Ref<WatchAdsBtn> button) {
    TryPrepare();
    _watchers.push_back(button);
}

void AdsMgr::RemoveWatcher(Ref<WatchAdsBtn> button) {
    std::erase(_watchers, button);
}

void AdsMgr::ShowAd(Ref<WatchAdsBtn> button) {
    _current = button;
    if (AdManager::Instance().Show(AdKind::Video)) {
        Cache.Freeze = true;
        return;
    }
    const auto watchers = _watchers;
    for (const auto& watcher : watchers) {
        if (watcher) watcher->OnWatchFail();
    }
    ResetStatus();
}

void AdsMgr::ResetStatus() {
    const auto watchers = _watchers;
    for (const auto& watcher : watchers) {
        if (watcher) watcher->OnResetStatus();
    }
}

void AdsMgr::OnCached() {
    auto& record = DataManager::Get<AdsModule>();
    const bool isFirst = !record.IsShownAds;
    if (isFirst) {
        record.IsShownAds = true;
        record.Save();
    }
    ResetStatus();
    EnumEventIntParam::Dispatch(EventDefine::AdsCacheVideoOK, isFirst);
}

void AdsMgr::OnCompleted() {
    Cache.Freeze = false;
    if (!_current) return;
    std::exchange(_current, nullptr)->OnWatchCompleted();
    if (IsVideoReady()) return;
    ResetStatus();
    EnumEvent::Dispatch(EventDefine::AdsCacheChange);
}

void AdsMgr::OnDismissed() {  // the reward may still come
    Cache.Freeze = false;
    if (!_current) return;
    ResetStatus();
    _current->OnWatchCancel();
}

void AdsMgr::OnShowFailed() {
    Cache.Freeze = false;
    if (!_current) return;
    ResetStatus();
    std::exchange(_current, nullptr)->OnWatchCancel();
}

void PrepareAds() {
    AdsMgr::Instance().TryPrepare();
}

void InstallServices() {
    AskNeighbours().showInterstitial = [] { return AdManager::Instance().Show(AdKind::Interstitial); };
    AskNeighbours().hasAdChoices = [] { return AdManager::Instance().Consent().HasChoices(); };
    AskNeighbours().isAdDisabled = [] { return AdManager::Instance().IsAdDisabled(); };
    AskNeighbours().supportCode = SupportCode;
}
