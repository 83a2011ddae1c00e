#include "services/local/consent_page.h"

#include "engine/platform/settings.h"
#include "engine/scene/registered.h"

namespace {

const Registered<ConsentPage> ConsentPageClass("ConsentPage");

}  // namespace

void ConsentPage::OnStart() {
    _yes->onClick.Add({this, [this] { Answer(AdUMPConsentStatus::Consent); }});
    _no->onClick.Add({this, [this] { Answer(AdUMPConsentStatus::NotConsent); }});
}

void ConsentPage::Answer(AdUMPConsentStatus answer) {
    StoredSettings().Set(AnswerKey, int(answer));
    StoredSettings().Flush();
    answered();
    Close();
}
