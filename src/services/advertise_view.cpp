// What the player has said about advertisements that suit him, and how to change it.
#include "engine/scene/registered.h"
#include "foundation/app_info.h"
#include "foundation/data_manager.h"
#include "services/ad_manager.h"
#include "ui/main_task_controller.h"
#include "ui/ui_mgr.h"

namespace {

class AdvertiseView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        for (const char* button : {"UpdateConsents", "ConsentUpdateBtn"}) {
            InitButton(button, [] { AdManager::Instance().ShowConsentOptions(); });
        }
        InitButton("Root/Close", [this] { OnCloseClicked(); });
        const bool isRejected = AdManager::Instance().Consent().Answer() == AdUMPConsentStatus::NotConsent;
        for (const char* part : {"Root/Close", "ConsentUpdateBtn"}) node->Find(part)->SetOn(isRejected);
        for (const char* part : {"Close", "UpdateConsents"}) node->Find(part)->SetOn(!isRejected);
        AdManager::Instance().On(AdListenerType::UMPConsentDidObtain).Add({this, [this] { OnCloseClicked(); }});
    }
};

// Who refused is asked now and then whether that still holds: without consent there are hardly any videos.
bool IsWanted() {
    return AdManager::Instance().IsConsentRejectedAndReadyAgain() &&
           DataManager::Get<AppInfo>().ShouldAutoPopupUMPConsent();
}
void Open(const Action& done) {
    const Ref<UIMgr> ui = UIMgr::Instance;
    ui->SetTouchEnable(true, 30);
    ui->SetAutoMoveIn(false);
    DataManager::Get<AppInfo>().AddAutoPopupUMPConsentTimes();
    if (ui->PopView("AdvertiseView", PopType::Normal, PopupStyle::Bounce)) {
        ui->GetTopView()->OnDidDismiss.Add(done);
    } else {
        done();
    }
}

const Registered<AdvertiseView> AdvertiseViewClass("AdvertiseView");
const RegisterMainTask AskAgain({"AdConsent", IsWanted, Open});

}  // namespace
