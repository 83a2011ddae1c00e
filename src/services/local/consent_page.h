// The ad consent form of the local stand-in. Stores the player's choice.
#pragma once
#include "engine/scene/part.h"
#include "engine/ui/button.h"
#include "services/sdk/consent_platform.h"
#include "services/service_page.h"

class ConsentPage final : public ServicePage {
public:
    static constexpr const char* AnswerKey = "ads.consent";  // in the stored settings
    Action answered;

    void OnStart() override;

private:
    void Answer(AdUMPConsentStatus answer);

    Part<Button> _yes{this, "Box/Yes"}, _no{this, "Box/No"};
};
