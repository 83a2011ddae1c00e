// A run for a watched video. Its days are those of the time server.
#include "core/vl_date_online.h"
#include "engine/scene/registered.h"
#include "events/magic_hat/magic_hat_view.h"
#include "services/watch_ads_btn.h"

namespace {

constexpr auto NoTime = WatchBtnStatus::NoAds;

class MagicAdsBtn final : public WatchAdsBtn {
public:
    MagicAdsBtn() : WatchAdsBtn(FreeVideo::MagicHat) {}

    void OnStart() override {
        _retry->Get<Button>()->onClick.Add({this, [this] {
                                                VLDateOnline::UpdateServerTime(20);
                                                OnResetStatus();
                                            }});
        VLDateOnline::AddSuccessListener({this, [this](double) { OnResetStatus(); }});
        VLDateOnline::AddFailureListener({this, &MagicAdsBtn::OnResetStatus});
        WatchAdsBtn::OnStart();
    }
    void OnWatchCompleted() override {
        WatchAdsBtn::OnWatchCompleted();
        node->GetAbove<MagicHatView>()->StartMagicHat(TAMagicHatOpenType::Video);
        CountVideo(TAVideoAdScene::MagicHat);
    }

private:
    WatchBtnStatus GetStatus() const override {
        if (VLDateOnline::IsUpdated()) return WatchAdsBtn::GetStatus();
        return VLDateOnline::IsUpdating() ? WatchBtnStatus::Loading : NoTime;
    }
    void EnterStatus(WatchBtnStatus status) override {
        _retry->SetOn(status == NoTime);
        _gray->SetOn(status != NoTime);
        _normal->SetOn(false);
        WatchAdsBtn::EnterStatus(status);
    }

    Part<Node> _retry{this, "RetryBtn"};
};
const Registered<MagicAdsBtn> MagicAdsBtnClass("MagicAdsBtn");

}  // namespace
