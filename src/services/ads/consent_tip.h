// Hint below a rewarded-video button that has no video ("ui/ConsentTip"). If the player refused ad consent, it offers
// to reopen the consent form.
#pragma once
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/ui/button.h"

class ConsentTip final : public Component {
public:
    void CheckConsentTip();   // call once the popup has opened; the hint appears if no video comes within 2 seconds
    void UpdateConsentTip();  // hides it if a video is ready
    void HideConsentTip();    // until the next CheckConsentTip

    void OnStart() override;
    void OnDisable() override { HideConsentTip(); }

private:
    void OnConsentUpdateAlertDidCache();
    void OnConsentDidObtain();

    Part<Node> _panel{this, "Panel"};
    Part<Button> _button{this, "Panel/Button"};
    Tween _delay;
};
