// Stands in for the platform that asks for consent, with a form of the game's own. The service option "ads.consent"
// says what the law wants here: "free" nothing, "ask" an answer; "unsupported": there is no such platform.
#include "core/vl_thread.h"
#include "engine/platform/application.h"
#include "engine/platform/settings.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "services/ad_consent.h"
#include "services/service_page.h"

namespace {

constexpr const char* AnswerKey = "ads.consent";  // stored setting
constexpr float AnswerTime = 0.1f, LoadTime = 1;  // seconds

std::string Law() {
    return ServiceOption("ads.consent", "free");
}

class ConsentPage final : public ServicePage {
public:
    // Set by ShowForm once the page is open; runs shortly after a button is pressed.
    Action answered;

    void OnStart() override {
        _yes->onClick.Add({this, [this] { Answer(AdUMPConsentStatus::Consent); }});
        _no->onClick.Add({this, [this] { Answer(AdUMPConsentStatus::NotConsent); }});
    }

private:
    void Answer(AdUMPConsentStatus answer) {
        // Stored as a number, Consent as 1 and NotConsent as 2, so reordering the enum would
        // change the meaning of saved answers. It is saved before `answered` is scheduled, so
        // IsAsked is already false when that runs.
        StoredSettings().Set(AnswerKey, int(answer));
        StoredSettings().Flush();
        VLThread::RunOnMainThread(answered, AnswerTime);
        Close();
    }

    Part<Button> _yes{this, "Box/Yes"}, _no{this, "Box/No"};
};

class LocalAdConsent final : public AdConsent {
public:
    bool IsSupported() const override { return Law() != "unsupported"; }
    void Prepare() override { VLThread::RunOnMainThread({this, &LocalAdConsent::OnPrepared}, LoadTime); }
    // This and IsFormReady are both false until Prepare has finished; after that exactly one of
    // them is true.
    bool IsReadyForAds() const override { return _isPrepared && !IsAsked(); }
    bool IsFormReady() const override { return _isPrepared && IsAsked(); }
    // Stays true after an answer, unlike IsAsked, so the player can still be offered the form to
    // change it.
    bool HasChoices() const override { return Law() == "ask"; }
    AdUMPConsentStatus Answer() const override { return AdUMPConsentStatus(StoredSettings().Int(AnswerKey)); }
    bool ShowForm(Action dismissed) override {
        const Ref<Node> page = ServicePage::Open("View/ConsentPage");
        // Without a page the caller gets false and `dismissed` is never called.
        if (!page) return false;
        page->Get<ConsentPage>()->answered = {this, [this, dismissed] {
                                                  dismissed();
                                                  OnReadyForAds();
                                              }};
        return true;
    }

private:
    bool IsAsked() const { return HasChoices() && Answer() == AdUMPConsentStatus::Unknow; }
    void OnPrepared() {
        // Set before the notification, so that a listener which asks for readiness gets the new
        // state. With "ask" and no stored answer the form is announced; with "free", or once
        // answered, ads are.
        _isPrepared = true;
        IsAsked() ? OnFormReady() : OnReadyForAds();
    }
    bool _isPrepared = false;
};

const Registered<ConsentPage> ConsentPageClass("ConsentPage");

}  // namespace

std::unique_ptr<AdConsent> MakeAdConsent() {
    return std::make_unique<LocalAdConsent>();
}
