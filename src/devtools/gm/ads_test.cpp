// Ad test widget: plays a rewarded video or an interstitial on demand and shows whether one is cached.
#include "core/phone.h"
#include "engine/base/log.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "services/ads/ad_manager.h"

namespace {

class AdsTest final : public Component {
public:
    void OnStart() override {
        _videoButton->onClick.Add({this, &AdsTest::OnVideoClicked});
        _interstitialButton->onClick.Add({this, &AdsTest::OnInterstitialClicked});
    }
    void OnEnable() override { AddAdListener(); }
    void OnDisable() override { RemoveAdListener(); }

private:
    using enum AdListenerType;
    static constexpr AdListenerType VideoEvents[] = {VideoDidCache, VideoShowFailed, VideoDidDismiss};
    static constexpr AdListenerType InterstitialEvents[] = {InterstitialDidCache, InterstitialDidDismiss};

    static AdManager& Ads() { return AdManager::Instance(); }

    void AddAdListener() {
        for (const auto type : VideoEvents) Ads().AddListener(type, {this, &AdsTest::UpdateVideoStatus});
        for (const auto type : InterstitialEvents) Ads().AddListener(type, {this, &AdsTest::UpdateInterstitialStatus});
        Ads().AddListenerVideoCompleted({this, &AdsTest::OnVideoCompleted});
    }
    void RemoveAdListener() {
        for (const auto type : VideoEvents) Ads().RemoveListener(type, {this, &AdsTest::UpdateVideoStatus});
        for (const auto type : InterstitialEvents) {
            Ads().RemoveListener(type, {this, &AdsTest::UpdateInterstitialStatus});
        }
        Ads().RemoveListener({this, &AdsTest::OnVideoCompleted});
    }

    void UpdateVideoStatus() {
        _videoText->SetText(Ads().IsVideoCached(true) ? "点击播放激励视频(已缓存)"
                            : Ads().IsVideoLoading()  ? "点击播放激励视频(缓存中...)"
                                                      : "点击播放激励视频(缓存失败)");
    }
    void UpdateInterstitialStatus() {
        _interstitialText->SetText(Ads().IsInterstitialCached(true) ? "全屏已缓存"
                                   : Ads().IsInterstitialLoading()  ? "全屏正在缓存..."
                                                                    : "全屏缓存失败");
    }

    void OnVideoClicked() {
        if (Ads().IsVideoCached(true)) {
            if (!Ads().ShowVideo(true)) UpdateVideoStatus();
        } else if (!Ads().IsVideoLoading()) {
            Ads().PrepareVideo();
            UpdateVideoStatus();
        }
    }
    void OnInterstitialClicked() {
        if (!Ads().ShowInterstitial(true)) UpdateInterstitialStatus();
    }
    void OnVideoCompleted(AdRewardItem& ticket) {
        if (ticket.IsRewarded) return LogError("[E]: 视频广告奖励丢失!");
        ticket.MarkRewarded();
        VLSystemMessage::ShowMessage("视频广告奖励获取成功!");
    }

    Part<Button> _videoButton{this, "VideoBtn"}, _interstitialButton{this, "InterstitialBtn"};
    Part<Text> _videoText{this, "VideoBtn/Text"}, _interstitialText{this, "InterstitialBtn/Text"};
};
const Registered<AdsTest> AdsTestClass("AdsTest");

}  // namespace
