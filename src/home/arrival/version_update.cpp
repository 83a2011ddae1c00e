// Announces a newer app version in the store: the home icon and the once-a-day popup.
#include "home/arrival/version_update.h"

#include "core/log_help.h"
#include "core/platform_facts.h"
#include "core/time_util.h"
#include "core/vl_version.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "foundation/cache.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "home/arrival/home_task.h"
#include "home/pages/home_icon.h"
#include "ui/widgets/red_point.h"

namespace {

std::string Latest() {
    return FireBaseHelper::Instance().GetStringValue(RemoteAppInfo::LastestVersion);
}

bool IsHaveUpdate() {
    const std::string latest = Latest();
    LogHelp::LogDebug(LogLabel::System, "FireBaseHelper.Instance.GetStringValue(RemoteAppInfo.LastestVersion): {}",
                      latest);
    if (latest.empty() || IsTooNewForUpdateNotice()) return false;
    const bool isHigher = VLVersion(latest).HigherThanTwo(VLVersion(Platform().version));
    LogHelp::LogDebug(LogLabel::System, "newVersion.{}(oldVersion)", isHigher ? "HigherThanTwo" : "NotHigher");
    return isHigher;
}

class UpdateIconBtn final : public HomeIcon {
public:
    bool IsOpen() override {
        LogHelp::LogDebug(LogLabel::System, "JudgeShowUpdateIcon!!");
        return IsHaveUpdate();
    }
    void OnPress() override {
        StopAniPlay();
        HomeView::Instance->OpenByTap({"Renew"});
    }

    void OnStart() override {
        JudgeShowAni();
        _isStart = true;
    }
    void OnEnable() override {
        if (_isStart) ShowIconAni();
    }

private:
    void JudgeShowAni() {
        if (TimeUtil::Now() < Setting().UpdateIconTipTime) return;
        _redPoint->ShowTip();
        ShowIconAni();
    }
    void ShowIconAni() { Run(DrawAttention(_picture)); }
    void StopAniPlay() {
        if (std::exchange(_stopAni, true)) return;
        _redPoint->Hide();
        EndRoutines();
        Setting().SetUpdateIconTipTime(TimeUtil::Tomorrow());
    }

    bool _isStart = false, _stopAni = false;
    Part<Image> _picture{this, "Imagebg"};
    Part<RedPoint> _redPoint{this, "GameObject/RedPoint"};
};
const Registered<UpdateIconBtn> UpdateIconBtnClass("UpdateIconBtn");

void PostponeNotice() {
    Setting().SetVersionUpdateTipTime(TimeUtil::Tomorrow());
}

bool IsUpdateNoticeDue() {
    if (!Cache.IsFirstMain || Latest().empty()) return false;
    if (IsTooNewForUpdateNotice()) PostponeNotice();
    return IsHaveUpdate() && TimeUtil::Now() >= Setting().VersionUpdateTipTime;
}

const HomeTask MainTaskVersionTip(EMainTaskType::VersionTip, IsUpdateNoticeDue, {"Renew"},
                                  {.dismissed = PostponeNotice, .DelayTime = 0.2});

}  // namespace

bool IsTooNewForUpdateNotice() {
    return User().Level < 21;
}
