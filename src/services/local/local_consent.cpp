// Local stand-in for the ad consent platform. Asks with a ConsentPage and keeps the choice in the stored settings.
#include "core/vl_string.h"
#include "core/vl_thread.h"
#include "engine/base/log.h"
#include "engine/platform/application.h"
#include "engine/platform/settings.h"
#include "services/local/consent_page.h"
#include "services/local/local_sdks.h"
#include "services/sdk/consent_platform.h"

namespace {

using Status = AdUMPConsentStatus;
std::string Option() {
    return ServiceOption("ads.consent", "free");
}
float FormLoadTime() {
    return VLString::FloatValue(ServiceOption("consent.delay", "1"));
}

class LocalConsentPlatform final : public ConsentPlatform, public Object {
public:
    bool IsSupportAdmobMediation() const override { return Option() != "second-only"; }
    bool IsSupportUMPConsent() const override { return Option() != "unsupported"; }
    bool Start(Listener listener) override {
        _listener = std::move(listener);
        return true;
    }

    void Prepare() override {
        if (Option() != "stall") VLThread::RunOnMainThread({this, &LocalConsentPlatform::OnPrepared}, FormLoadTime());
    }
    bool IsCompleted() const override { return _isPrepared && !IsRequiredAndReady(); }
    bool IsReadyForAds() const override { return IsCompleted(); }
    bool IsObtained() const override { return Answer() != Status::Unknow; }
    bool IsObtainedAndRejected() const override { return Answer() == Status::NotConsent; }
    bool IsObtainedAndAccepted() const override { return Answer() == Status::Consent; }
    bool IsRequiredAndReady() const override { return _isPrepared && IsOptionsRequired() && !IsObtained(); }
    bool IsRejectedAndReadyAgain() const override { return IsUpdateFormCached() && IsObtainedAndRejected(); }
    bool IsUpdateFormCached() const override { return _isPrepared && IsObtained(); }
    bool IsOptionsRequired() const override { return Option() == "ask" || Option() == "broken"; }

    bool ShowConsentAlert(AlertListener listener) override {
        if (!IsRequiredAndReady()) return false;
        ShowOptionsAlert(std::move(listener));
        return true;
    }
    void ShowOptionsAlert(AlertListener listener) override {
        const Ref<Node> page = Option() == "broken" ? nullptr : ServicePage::Open("View/ConsentPage");
        if (!page) return VLThread::RunOnMainThread(listener.onShowFailed);
        page->Get<ConsentPage>()->answered = {this, [this, listener] {
                                                  listener.onDidDismiss();
                                                  OnPrepared();
                                              }};
    }

    std::string ConsentString() const override { return !IsObtained() ? "" : IsObtainedAndAccepted() ? "yes" : "no"; }
    Status ConsentStatus(AdUMPConsentPlatformID) const override { return Answer(); }
    void EnableTestAndAddTestDevice(const std::string& deviceID) override { LogDebug("sdk: test device {}", deviceID); }

private:
    Status Answer() const {
        return IsOptionsRequired() ? Status(StoredSettings().Int(ConsentPage::AnswerKey)) : Status::Unknow;
    }
    void OnPrepared() {
        _isPrepared = true;
        if (IsRequiredAndReady()) return _listener.onFormDidCache();
        _listener.onConsentCompleted();
        if (IsUpdateFormCached()) _listener.onUpdateFormDidCache();
    }

    Listener _listener;
    bool _isPrepared = false;
};

class LocalConsentAdapters final : public ConsentAdapters {
public:
    void SetMintegralConsent(bool consent) override { LogDebug("sdk: adapter consent {}", consent); }
    void SetEngineAdsMetaData(const std::string& key, bool value) override {
        LogDebug("sdk: adapter {} {}", key, value);
    }
    void SetDTExchangeConsentString(const std::string& consent) override {
        LogDebug("sdk: adapter string {}", consent);
    }
};

}  // namespace

std::unique_ptr<ConsentPlatform> MakeLocalConsentPlatform() {
    return std::make_unique<LocalConsentPlatform>();
}

std::unique_ptr<ConsentAdapters> MakeLocalConsentAdapters() {
    return std::make_unique<LocalConsentAdapters>();
}
