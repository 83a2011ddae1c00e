// "About us" popup: links to the terms of use, the privacy policy and the ad consent popup.
#include "engine/scene/registered.h"
#include "ui/neighbours.h"
#include "ui/settings/shell_popup.h"

namespace {

class AboutUsView final : public ShellPopup {
public:
    void StartInit() override {
        BaseView::StartInit();
        BindWebPage("TeamOfUse", "/TermsOfUse.html");
        BindWebPage("PrivacyPolicy", "/PrivacyPolicy.html");
        BindPopup("Personalized", "AdvertiseView", PopType::Normal);
        _personalized->SetOn(Neighbours::hasAdChoices());
    }

private:
    Part<Node> _personalized{this, "Personalized"};
};

const Registered<AboutUsView> AboutUsViewClass("AboutUsView");

}  // namespace
