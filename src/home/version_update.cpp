// Newer versions: the home tells of one that waits in the store, and thanks for having taken it.
#include "core/platform_facts.h"
#include "core/time_util.h"
#include "core/vl_version.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "foundation/fire_base_helper.h"
#include "foundation/setting_data.h"
#include "foundation/user_module.h"
#include "home/home_icon.h"
#include "home/home_task.h"
#include "ui/red_point.h"

namespace {

// Compares the running version with the newest one named by remote config and with the one last
// rewarded. The first comparison opens the home icon and the update tip, the second the reward.
// Saved settings hold the rewarded version and the times before which the icon's red dot and the
// tip stay quiet, so they last across restarts.
SettingData& Setting() {
    return DataManager::Get<SettingData>();
}

bool IsBeginner() {  // who isn't told yet
    // Level 20 is still a beginner, level 21 isn't.
    return DataManager::Get<UserModule>().Level < 21;
}

std::string Latest() {
    return FireBaseHelper::Instance().GetStringValue("appinfo_lastest_version");
}

bool IsHaveUpdate() {
    return !IsBeginner() && VLVersion(Latest()).HigherThanTwo(VLVersion(Platform().version));
}

class UpdateIconBtn final : public HomeIcon {
public:
    bool IsOpen() override { return IsHaveUpdate(); }
    void OnPress() override {
        // The first press takes the dot away until tomorrow and stops the animation. Renew opens
        // with or without the dot.
        if (_redPoint->node->IsOn()) {
            _redPoint->Hide();
            EndRoutines();
            Setting().UpdateIconTipTime = TimeUtil::Tomorrow();
            Setting().Save();
        }
        HomeView::Instance->Open({"Renew"});
    }
    void OnEnable() override {
        if (TimeUtil::Now() < Setting().UpdateIconTipTime) return;
        _redPoint->ShowTip();
        Run(DrawAttention(_picture));
    }

private:
    Part<Image> _picture{this, "Imagebg"};
    Part<RedPoint> _redPoint{this, "GameObject/RedPoint"};
};
const Registered<UpdateIconBtn> UpdateIconBtnClass("UpdateIconBtn");

void SetRewardsVersion() {
    if (Setting().RewardsVesion == Platform().version) return;
    Setting().RewardsVesion = Platform().version;
    Setting().Save();
}

bool IsUpdateRewarded() {
    // With nothing stored yet, or for a beginner, the running version counts as rewarded. It is
    // then compared with itself, so only a later update can bring the reward.
    if (Setting().RewardsVesion.empty() || IsBeginner()) SetRewardsVersion();
    return VLVersion(Platform().version).HigherThanTwo(VLVersion(Setting().RewardsVesion));
}

void TellTomorrow() {
    Setting().VersionUpdateTipTime = TimeUtil::Tomorrow();
    Setting().Save();
}

bool IsUpdateTold() {
    if (!Cache.IsFirstMain || Latest().empty()) return false;
    // Pushes the tip to tomorrow, so a player who reaches level 21 today isn't told on the same
    // day.
    if (IsBeginner()) TellTomorrow();
    return IsHaveUpdate() && TimeUtil::Now() >= Setting().VersionUpdateTipTime;
}

// The dismissed callbacks make their own conditions false: SetRewardsVersion stores the running
// version, TellTomorrow moves the tip time on.
const HomeTask Tasks[] = {
    {"VersionUpdateReward",
     IsUpdateRewarded,
     {"RenewClaim"},
     {.dismissed = SetRewardsVersion, .movesIn = true, .pause = 0.3}},
    {"VersionTip", IsUpdateTold, {"Renew"}, {.dismissed = TellTomorrow, .pause = 0.2}},
};

}  // namespace
