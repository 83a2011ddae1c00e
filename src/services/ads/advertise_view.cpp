// Personalised ads popup: confirms the current consent, or offers to change a refusal.
#include "core/log_help.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "foundation/saves/app_info.h"
#include "services/ads/ad_manager.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"

namespace {

enum class PersonalizedAdsType { Update = 1, OK };

// Which variant the popup shows. Decided at the first opening and kept for the session.
struct AdvertiseVariant : Singleton<AdvertiseVariant> {
    const PersonalizedAdsType AdsType =
        AdManager::Instance().IsUMPConsentObtainedAndRejected() ? PersonalizedAdsType::Update : PersonalizedAdsType::OK;
};

class AdvertiseView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        for (const char* button : {"UpdateConsents", "ConsentUpdateBtn"})
            InitButton(button, [] { OnUpdateConsents(); });
        InitButton("Root/Close", [this] { OnCloseClicked(); });
        const bool isRejected = AdvertiseVariant::Instance().AdsType == PersonalizedAdsType::Update;
        for (const Ref<Node>& part : {_closeGo.Get(), _updateBtnGo.Get()}) part->SetOn(isRejected);
        for (const Ref<Node>& part : {_okGo.Get(), _updateLineGo.Get()}) part->SetOn(!isRejected);
    }

    void OnEnable() override {
        AdManager::Instance().AddListener(AdListenerType::UMPConsentDidObtain, {this, &AdvertiseView::OnCloseClicked});
    }
    void OnDisable() override {
        AdManager::Instance().RemoveListener(AdListenerType::UMPConsentDidObtain,
                                             {this, &AdvertiseView::OnCloseClicked});
    }

    // Not called by the game
    void ShowCloseBtn(bool isShown) {
        _closeGo->SetOn(isShown);
        _okGo->SetOn(isShown);
    }
    void ShowATTConsentAlert() {
        AdManager::Instance().ShowATTConsentAlert();
        OnCloseClicked();
    }

private:
    static void OnUpdateConsents() { AdManager::Instance().ShowUMPConsentOptionsAlert(); }

    Part<Node> _closeGo{this, "Root/Close"}, _okGo{this, "Close"};
    Part<Node> _updateLineGo{this, "UpdateConsents"}, _updateBtnGo{this, "ConsentUpdateBtn"};
};

// Players who refused consent are asked again now and then: without it there are hardly any videos.
bool IsWanted() {
    return AdManager::Instance().IsUMPConsentRejectedAndReadyAgain() && AppRecord().ShouldAutoPopupUMPConsent();
}
void Open(const Action& done) {
    if (!IsWanted()) return done();
    const Ref<UIMgr> ui = UIMgr::Instance;
    ui->SetAutoMoveIn(false);
    AppRecord().AddAutoPopupUMPConsentTimes();
    if (ui->PopView("AdvertiseView", PopType::Normal, PopupStyle::Bounce)) {
        ui->GetTopView()->OnDidDismiss.Add(done);
    } else {
        done();
    }
}

bool IsTrackingConsentDue() {
    return AdManager::Instance().IsATTConsentRequiredAndMainSceneReady();
}
void AskTrackingConsent(const Action& done) {
    LogHelp::LogDebug(LogLabel::System, "MainTaskATTConsent: {}", IsTrackingConsentDue());
    if (IsTrackingConsentDue()) AdManager::Instance().ShowATTConsentAlert();
    done();
}

const RegisterMainTask MainTaskATTConsent({EMainTaskType::ATTConsent, IsTrackingConsentDue, AskTrackingConsent});
const Registered<AdvertiseView> AdvertiseViewClass("AdvertiseView");
const RegisterMainTask MainTaskAdConsent({EMainTaskType::AdConsent, IsWanted, Open});

}  // namespace
