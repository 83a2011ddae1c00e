#include "services/ads/consent_tip.h"

#include "engine/scene/registered.h"
#include "services/ads/ad_manager.h"
#include "services/ads/ads_mgr.h"

namespace {

const Registered<ConsentTip> ConsentTipClass("ConsentTip");

}  // namespace

void ConsentTip::OnStart() {
    _button->onClick.Add([] { AdManager::Instance().ShowUMPConsentOptionsAlert(); });
}

void ConsentTip::CheckConsentTip() {
    if (!AdManager::Instance().IsSupportUMPConsent() || AdsMgr::Instance().IsVideoReady()) return;
    _delay.Kill();
    _delay = Wait(this, 2).Then(this, [this] {
        if (AdsMgr::Instance().IsVideoReady()) return;
        AdManager& ads = AdManager::Instance();
        ads.AddListener(AdListenerType::UMPConsentUpdateAlertDidCache,
                        {this, &ConsentTip::OnConsentUpdateAlertDidCache});
        ads.AddListener(AdListenerType::UMPConsentDidObtain, {this, &ConsentTip::OnConsentDidObtain});
        OnConsentUpdateAlertDidCache();
    });
}

void ConsentTip::UpdateConsentTip() {
    if (AdsMgr::Instance().IsVideoReady()) _panel->SetOn(false);
}

void ConsentTip::HideConsentTip() {
    _panel->SetOn(false);
    _delay.Kill();
    AdManager& ads = AdManager::Instance();
    ads.RemoveListener(AdListenerType::UMPConsentUpdateAlertDidCache,
                       {this, &ConsentTip::OnConsentUpdateAlertDidCache});
    ads.RemoveListener(AdListenerType::UMPConsentDidObtain, {this, &ConsentTip::OnConsentDidObtain});
}

void ConsentTip::OnConsentUpdateAlertDidCache() {
    if (AdsMgr::Instance().IsVideoReady()) return;
    if (AdManager::Instance().IsUMPConsentRejectedAndReadyAgain()) _panel->SetOn(true);
}

void ConsentTip::OnConsentDidObtain() {
    if (!AdManager::Instance().IsUMPConsentObtainedAndAccepted()) return;
    _panel->SetOn(false);
    if (AdsMgr::Instance().IsVideoReady()) AdManager::Instance().PrepareVideo();  // the rest of the waterfall
}
