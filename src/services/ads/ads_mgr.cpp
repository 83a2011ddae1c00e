#include "services/ads/ads_mgr.h"

#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/vl_thread.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/app_info.h"
#include "foundation/saves/user_module.h"
#include "services/ads/ad_manager.h"
#include "services/ads/ad_start.h"
#include "services/ads/ads_module.h"
#include "ui/input_block.h"

namespace {

constexpr float RewardTime = 5;  // seconds after a video's close in which its reward is expected

}  // namespace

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
    EndWatch(_curWatch);
}

void AdsMgr::EndWatch(std::shared_ptr<const Watch> watch) {
    if (watch != _curWatch) return;
    _buttons.Release();
    _curWatch = nullptr;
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
    EndWatch(*shown);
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

// The reward may still come. Until then no button starts another video.
void AdsMgr::OnVideoDidDismiss() {
    _buttons.Release();
    if (!_curWatch) return;
    const auto watch = _curWatch;
    VLThread::RunOnMainThread({this, [this, watch] { EndWatch(watch); }}, RewardTime);
    ResetStatus();
    if (watch->watcher) watch->watcher->OnWatchCancel();
}

void AdsMgr::OnVideoShowFailed() {
    OnVideoDidDismiss();
    EndWatch(_curWatch);
}

void AdsMgr::OnConsentDidObtain() {
    LogHelp::LogDebug(LogLabel::System, "OnConsentDidObtain!!!");
    AppRecord().DidUMPConsentObtain();
}
