// Rewarded ad button that starts a magic hat round. Its daily limit needs the server time.
#include "core/vl_date_online.h"
#include "engine/scene/registered.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_hat_view.h"
#include "services/ads/watch_ads_btn.h"

namespace {

// Here Loading means that the server time is missing, and NoAds that no ad can be started yet.
class MagicAdsBtn final : public WatchAdsBtn {
public:
    MagicAdsBtn() : WatchAdsBtn(FreeVideo::MagicHat) {}

    void OnStart() override {
        _retry->onClick.Add({this, &MagicAdsBtn::OnClickRetryBtn});
        WatchAdsBtn::OnStart();
    }
    void OnEnable() override {
        WatchAdsBtn::OnEnable();
        // A fetch that failed while the button was hidden leaves the status as it was, but not the look.
        if (GetStatus() == WatchBtnStatus::Loading) EnterStatus(WatchBtnStatus::Loading);
        VLDateOnline::AddSuccessListener({this, &MagicAdsBtn::OnDataLoadCompleted});
        VLDateOnline::AddFailureListener({this, &MagicAdsBtn::UpdateBtnStatus});
    }
    void OnDisable() override {
        WatchAdsBtn::OnDisable();
        VLDateOnline::RemoveSuccessListener({this, &MagicAdsBtn::OnDataLoadCompleted});
        VLDateOnline::RemoveFailureListener({this, &MagicAdsBtn::UpdateBtnStatus});
    }

    void OnWatchCompleted() override {
        WatchAdsBtn::OnWatchCompleted();
        // A late reward must not replace a round bought in the meantime. Uncounted, the video can be watched again.
        if (MagicHats().IsInMagicHat) return;
        node->GetAbove<MagicHatView>()->StartMagicHat(TAMagicHatOpenType::Video);
        CountVideo(TAVideoAdScene::MagicHat);
    }

private:
    WatchBtnStatus GetStatus() const override {
        if (!VLDateOnline::IsUpdated() && !VLDateOnline::IsUpdating()) return WatchBtnStatus::Loading;
        if (!AdsMgr::Instance().CanShowAd()) return WatchBtnStatus::NoAds;
        return HasWatchNum() ? WatchBtnStatus::Normal : WatchBtnStatus::Cooldown;
    }

    void EnterStatus(WatchBtnStatus status) override {
        const bool isRetry = status == WatchBtnStatus::Loading;
        _retry->node->SetOn(isRetry);
        _normal->SetOn(false);
        _gray->SetOn(!isRetry);
        if (status == WatchBtnStatus::NoAds) {
            AdsMgr::Instance().TryPrepareVideo();
            OnEnterLoading();  // the base class's look for a missing ad
        } else if (!isRetry) {
            WatchAdsBtn::EnterStatus(status);
        }
    }

    void OnClickRetryBtn() {
        if (!VLDateOnline::IsUpdated() && !VLDateOnline::IsUpdating()) VLDateOnline::UpdateServerTime(20);
        UpdateBtnStatus();
    }
    void OnDataLoadCompleted(double) { UpdateBtnStatus(); }

    void UpdateBtnStatus() {
        if (!VLDateOnline::IsUpdated() && VLDateOnline::IsUpdating()) return EnterStatus(WatchBtnStatus::NoAds);
        OnResetStatus();
        EnterStatus(GetStatus());  // even if unchanged, to clear the loading look
    }

    Part<Button> _retry{this, "RetryBtn"};
};
const Registered<MagicAdsBtn> MagicAdsBtnClass("MagicAdsBtn");

}  // namespace
