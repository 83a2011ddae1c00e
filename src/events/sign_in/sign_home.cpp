// The daily sign-in on the home screen: its button, and the home task that opens its popup.
#include "core/event_bus.h"
#include "core/time_util.h"
#include "core/vl_date_online.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "events/sign_in/sign_act_module.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/arrival/home_task.h"
#include "home/pages/home_icon.h"
#include "ui/widgets/countdown.h"

namespace {

constexpr HomePopup Popup = {"SignView", PopType::CloseAll, PopupStyle::Custom};

bool IsSignWanted() {
    const int firstLevel = GlobalConf::GetInt(GlobalConfig::SignOpenLevel);
    return VLDateOnline::IsUpdated() && User().Level >= firstLevel && !HasSignedToday() &&
           TimeUtil::Now() >= Setting().SignIconTipTime;
}

void SnoozeUntilTomorrow() {
    Setting().SetSignIconTipTime(TimeUtil::Tomorrow());
}

const HomeTask MainTaskDailySign(EMainTaskType::DailySign, IsSignWanted, Popup, {.dismissed = SnoozeUntilTomorrow});

class SignIconBtn final : public HomeIcon {
public:
    bool IsOpen() override {
        const bool isEarly = User().Level < GlobalConf::GetInt(GlobalConfig::SignOpenLevel);
        _isShown |= isEarly ? User().CompatibleData.OldSignOpen : !VLDateOnline::IsUpdated() || !HasSignedToday();
        return _isShown;  // stays for this visit, with a countdown after the sign-in
    }
    void OnPress() override { HomeView::Instance->Open(Popup); }

    void OnEnable() override {
        EnumEvent::Register(EventDefine::SignInSuc, {this, &SignIconBtn::InitSignState});
        VLDateOnline::AddSuccessListener({this, &SignIconBtn::OnDataLoadCompleted});
        InitSignState();
    }
    void OnDisable() override {
        EnumEvent::UnRegister(EventDefine::SignInSuc, {this, &SignIconBtn::InitSignState});
        VLDateOnline::RemoveSuccessListener({this, &SignIconBtn::OnDataLoadCompleted});
    }

private:
    void OnDataLoadCompleted(double) { InitSignState(); }

    void InitSignState() {
        const bool isKnown = VLDateOnline::IsUpdated(), isDue = isKnown && !HasSignedToday();
        _redPoint->SetOn(isDue);
        _claim->SetOn(isDue);
        _time->node->SetOn(isKnown && !isDue);
        _attention.End();
        node->Get<Clips>()->Sample("Ani_UI_IconBtnIdle");
        if (isDue) {
            _attention = Run(DrawAttention(_signImg));
        } else if (isKnown) {
            _time->StartOffer(TimeToNextSign, {this, &SignIconBtn::InitSignState});
        }
    }

    Part<Node> _redPoint{this, "GameObject/RedPoint"}, _claim{this, "ShowChaim"};
    Part<Countdown> _time{this, "ShowTime"};
    Part<Image> _signImg{this, "SignImg"};
    RoutineHandle _attention;
    bool _isShown = false;
};

const Registered<SignIconBtn> SignIconBtnClass("SignIconBtn");

}  // namespace
