// What the home itself opens.
#include "core/platform_facts.h"
#include "core/time_util.h"
#include "core/vl_version.h"
#include "engine/platform/settings.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "foundation/fire_base_helper.h"
#include "foundation/setting_data.h"
#include "foundation/user_module.h"
#include "home/home_task.h"

namespace {

constexpr int NewsLevel = 21;  // younger players aren't told of new versions

UserModule& User() {
    return DataManager::Get<UserModule>();
}
SettingData& Setting() {
    return DataManager::Get<SettingData>();
}

bool IsPromptWanted() {
    if (StoredSettings().Int("vl:first") == 1 && !User().IsAcceptPrompt) {
        User().IsAcceptPrompt = true;
        User().Save();
    }
    return !User().IsAcceptPrompt && User().Level == 2;
}

void SetRewardsVersion() {
    if (Setting().RewardsVesion == Platform().version) return;
    Setting().RewardsVesion = Platform().version;
    Setting().Save();
}

bool IsUpdateRewarded() {
    if (Setting().RewardsVesion.empty() || User().Level < NewsLevel) SetRewardsVersion();
    return VLVersion(Platform().version).HigherThanTwo(VLVersion(Setting().RewardsVesion));
}

void TellOfVersionTomorrow() {
    Setting().VersionUpdateTipTime = TimeUtil::Tomorrow();
    Setting().Save();
}

bool IsUpdateThere() {
    const std::string latest = FireBaseHelper::Instance().GetStringValue("appinfo_lastest_version");
    if (!Cache.IsFirstMain || latest.empty()) return false;
    if (User().Level < NewsLevel) {
        TellOfVersionTomorrow();
        return false;
    }
    return TimeUtil::Now() >= Setting().VersionUpdateTipTime &&
           VLVersion(latest).HigherThanTwo(VLVersion(Platform().version));
}

bool HasNoLives() {
    return !Cache.IsFirstMain && User().EnergyEmpty();
}

const HomeTask Tasks[] = {
    {"PromptView", IsPromptWanted, {"PromptView", PopType::Normal}, {.endsAtHome = true}},
    {"VersionUpdateReward",
     IsUpdateRewarded,
     {"RenewClaim"},
     {.dismissed = SetRewardsVersion, .movesIn = true, .pause = 0.3}},
    {"VersionTip", IsUpdateThere, {"Renew"}, {.dismissed = TellOfVersionTomorrow, .pause = 0.2}},
    {"BuyLife", HasNoLives, {"MoreLives", PopType::Normal}},
};

}  // namespace
