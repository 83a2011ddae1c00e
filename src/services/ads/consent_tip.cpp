// Hint below a rewarded-video button that has no video ("ui/ConsentTip"). If the player refused ad consent, it offers
// to reopen the consent form.
#include "core/sec_clock.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "services/ads/ad_manager.h"
#include "services/ads/ads_mgr.h"
#include "ui/popups/base_view.h"

namespace {

class ConsentTip final : public Component {
public:
    void OnEnable() override {
        _begin = GameTime().now;
        _panel->SetOn(false);
        SecClock::AddListener({this, &ConsentTip::OnSecond});
    }
    void OnDisable() override { SecClock::RemoveListener({this, &ConsentTip::OnSecond}); }
    void OnStart() override {
        _button->onClick.Add([] { AdManager::Instance().ShowUMPConsentOptionsAlert(); });
    }

private:
    void OnSecond() {
        constexpr double ShowDelay = 2;  // seconds
        const bool isWanted = GameTime().now - _begin >= ShowDelay && !AdsMgr::Instance().IsVideoReady() &&
                              AdManager::Instance().IsUMPConsentRejectedAndReadyAgain();
        if (!isWanted || !node->GetAbove<BaseView>()->IsFreeze()) _panel->SetOn(isWanted);
    }

    Part<Node> _panel{this, "Panel"};
    Part<Button> _button{this, "Panel/Button"};
    double _begin = 0;
};
const Registered<ConsentTip> ConsentTipClass("ConsentTip");

}  // namespace
