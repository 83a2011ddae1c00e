// Shows each kind of advertisement by hand, and tells whether there is one.
#include "core/phone.h"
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
        _consentButton->onClick.Add({this, [] { Ads().ShowConsentOptions(); }});
    }
    void OnEnable() override {
        for (const AdListenerType type : Heard) Ads().On(type).Add({this, &AdsTest::UpdateStatus});
        Ads().On(AdListenerType::VideoCompleted).Add({this, &AdsTest::OnVideoCompleted});
        UpdateStatus();
    }
    void OnDisable() override {
        for (const AdListenerType type : Heard) Ads().On(type).Remove({this, &AdsTest::UpdateStatus});
        Ads().On(AdListenerType::VideoCompleted).Remove({this, &AdsTest::OnVideoCompleted});
    }

private:
    using enum AdListenerType;
    static constexpr std::array Heard = {VideoDidCache,   VideoCacheFailed,     VideoShowFailed,
                                         VideoDidDismiss, InterstitialDidCache, InterstitialDidDismiss};

    static AdManager& Ads() { return AdManager::Instance(); }

    void UpdateStatus() {
        const auto show = [](const Ref<Button>& button, AdKind kind, const char* cached, const char* loading,
                             const char* none) {
            const char* text = Ads().IsCached(kind) ? cached : Ads().IsLoading(kind) ? loading : none;
            button->node->Find("Text")->Get<Text>()->SetText(text);
        };
        show(_videoButton, AdKind::Video, "点击播放激励视频(已缓存)", "点击播放激励视频(缓存中...)",
             "点击播放激励视频(缓存失败)");
        show(_interstitialButton, AdKind::Interstitial, "全屏已缓存", "全屏正在缓存...", "全屏缓存失败");
    }

    void OnVideoClicked() {
        if (Ads().IsCached(AdKind::Video)) {
            Ads().Show(AdKind::Video);
        } else if (!Ads().IsLoading(AdKind::Video)) {
            Ads().Prepare(AdKind::Video);
        }
        UpdateStatus();
    }
    void OnInterstitialClicked() {
        Ads().Show(AdKind::Interstitial);
        UpdateStatus();
    }
    void OnVideoCompleted() { VLSystemMessage::ShowMessage("视频广告奖励获取成功!"); }

    Part<Button> _videoButton{this, "VideoBtn"}, _interstitialButton{this, "InterstitialBtn"};
    Part<Button> _consentButton{this, "GDPRTestBtn"};
};
const Registered<AdsTest> AdsTestClass("AdsTest");

}  // namespace
