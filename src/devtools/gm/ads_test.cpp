// Shows each kind of advertisement by hand, and tells whether there is one.
#include "core/phone.h"
#include "engine/base/log.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "services/ad_manager.h"

namespace {

class AdsTest final : public Component {
public:
    void OnStart() override {
        _videoButton->onClick.Add({this, &AdsTest::OnVideoClicked});
        _interstitialButton->onClick.Add({this, &AdsTest::OnInterstitialClicked});
        _consentButton->onClick.Add({this, [] { Ads().ShowUMPConsentOptionsAlert(); }});
    }
    void OnEnable() override {
        for (const AdListenerType type : Heard) Ads().AddListener(type, {this, &AdsTest::UpdateStatus});
        Ads().AddListenerVideoCompleted({this, &AdsTest::OnVideoCompleted});
        UpdateStatus();
    }
    void OnDisable() override {
        for (const AdListenerType type : Heard) Ads().RemoveListener(type, {this, &AdsTest::UpdateStatus});
        Ads().RemoveListener({this, &AdsTest::OnVideoCompleted});
    }

private:
    using enum AdListenerType;
    static constexpr std::array Heard = {VideoDidCache,   VideoCacheFailed,     VideoShowFailed,
                                         VideoDidDismiss, InterstitialDidCache, InterstitialDidDismiss};

    static AdManager& Ads() { return AdManager::Instance(); }

    void UpdateStatus() {
        const auto show = [](const Ref<Button>& button, const char* text) {
            button->node->Find("Text")->Get<Text>()->SetText(text);
        };
        show(_videoButton, Ads().IsVideoCached(true) ? "点击播放激励视频(已缓存)"
                           : Ads().IsVideoLoading()  ? "点击播放激励视频(缓存中...)"
                                                     : "点击播放激励视频(缓存失败)");
        show(_interstitialButton, Ads().IsInterstitialCached(true) ? "全屏已缓存"
                                  : Ads().IsInterstitialLoading()  ? "全屏正在缓存..."
                                                                   : "全屏缓存失败");
    }

    void OnVideoClicked() {
        if (Ads().IsVideoCached(true)) {
            Ads().ShowVideo(true);
        } else if (!Ads().IsVideoLoading()) {
            Ads().PrepareVideo();
        }
        UpdateStatus();
    }
    void OnInterstitialClicked() {
        Ads().ShowInterstitial(true);
        UpdateStatus();
    }
    void OnVideoCompleted(AdRewardItem& ticket) {
        if (ticket.IsRewarded) return LogError("[E]: 视频广告奖励丢失!");
        ticket.MarkRewarded();
        VLSystemMessage::ShowMessage("视频广告奖励获取成功!");
    }

    Part<Button> _videoButton{this, "VideoBtn"}, _interstitialButton{this, "InterstitialBtn"};
    Part<Button> _consentButton{this, "GDPRTestBtn"};
};
const Registered<AdsTest> AdsTestClass("AdsTest");

}  // namespace
