#include "services/ads/ads_mgr.h"

#include "core/event_bus.h"
#include "core/log_help.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/app_info.h"
#include "foundation/saves/user_module.h"
#include "services/ads/ad_manager.h"
#include "services/ads/ad_start.h"
#include "services/ads/ads_module.h"
#include "ui/input_block.h"

AdsMgr::AdsMgr() {
    AdManager& ads = AdManager::Instance();
    ads.AddListener(AdListenerType::VideoDidCache, {this, &AdsMgr::OnVideoDidCache});
    ads.AddListener(AdListenerType::VideoShowFailed, {this, &AdsMgr::OnVideoShowFailed});
    ads.AddListener(AdListenerType::VideoDidDismiss, {this, &AdsMgr::OnVideoDidDismiss});
    ads.AddListenerVideoCompleted({this, &AdsMgr::OnVideoCompleted});
    ads.AddListener(AdListenerType::UMPConsentDidObtain, {this, &AdsMgr::OnConsentDidObtain});
}

bool AdsMgr::IsOpenAds() {
    return User().Level > GetOpenAdLevel();
}

bool AdsMgr::IsVideoReady() const {
    return AdManager::Instance().IsVideoCached(true);
}

void AdsMgr::TryPrepareVideo() {
    // Wait for the remote config: it selects the ad network.
    if (IsTooEarlyForAds() || !IsOpenAds() || !FireBaseHelper::Instance().IsActivated()) return;
    if (!AdManager::Instance().IsVideoLoading() && !IsVideoReady()) AdManager::Instance().PrepareVideo();
}

void AdsMgr::AddWatcher(Ref<IWacthAds> watcher) {
    if (!watcher) return;
    TryPrepareVideo();
    if (std::ranges::find(_watchers, watcher) == _watchers.end()) _watchers.push_back(watcher);
}

void AdsMgr::RemoveWatcher(Ref<IWacthAds> watcher) {
    std::erase(_watchers, watcher);
}

void AdsMgr::ShowAd(Ref<IWacthAds> watcher) {
    _curWatch = std::make_shared<Watch>(Watch{watcher, watcher->RewardWithoutWatcher()});
    _buttons = Block(Input::Buttons);
    if (AdManager::Instance().ShowVideo(true, _curWatch)) return;
    _buttons.Release();
    NotifyWatchers(&IWacthAds::OnWatchFail);
    ResetStatus();
}

void AdsMgr::NotifyWatchers(void (IWacthAds::*callback)()) {
    const auto watchers = _watchers;  // copied: callbacks may add or remove watchers
    for (const auto& watcher : watchers) {
        if (watcher) (*watcher.*callback)();
    }
}

void AdsMgr::OnVideoDidCache() {
    auto& record = Ads();
    const bool isFirst = !record.IsShownAds;
    if (isFirst) record.SetAdsShown();
    ResetStatus();
    EnumEventIntParam::Dispatch(EventDefine::AdsCacheVideoOK, isFirst);
}

void AdsMgr::OnVideoCompleted(AdRewardItem& ticket) {
    const auto* shown = std::any_cast<std::shared_ptr<const Watch>>(&ticket.UserObject);
    if (!shown) return;  // a developer panel's
    if (*shown == _curWatch) {
        _buttons.Release();
        _curWatch = nullptr;
    }
    const auto& [watcher, rewardWithoutWatcher] = **shown;
    if (!watcher && !rewardWithoutWatcher) return;
    if (ticket.IsRewarded) {
        LogError("[E]: ad reward lost!!!");
    } else {
        ticket.MarkRewarded();
        if (watcher) {
            watcher->OnWatchCompleted();
        } else {
            rewardWithoutWatcher();
        }
    }
    if (IsVideoReady()) return;
    ResetStatus();
    EnumEvent::Dispatch(EventDefine::AdsCacheChange);
}

// Keeps the watcher: the reward may still come.
void AdsMgr::OnVideoDidDismiss() {
    _buttons.Release();
    const Ref<IWacthAds> watcher = _curWatch ? _curWatch->watcher : nullptr;
    if (!watcher) return;
    ResetStatus();
    if (watcher) watcher->OnWatchCancel();
}

void AdsMgr::OnVideoShowFailed() {
    OnVideoDidDismiss();
    _curWatch = nullptr;
}

void AdsMgr::OnConsentDidObtain() {
    LogHelp::LogDebug(LogLabel::System, "OnConsentDidObtain!!!");
    AppRecord().DidUMPConsentObtain();
}
