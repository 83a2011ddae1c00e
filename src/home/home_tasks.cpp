// What the home itself opens.
#include "core/platform_facts.h"
#include "core/time_util.h"
#include "core/vl_version.h"
#include "engine/platform/settings.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "foundation/fire_base_helper.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/setting_data.h"
#include "foundation/user_module.h"
#include "home/home_task.h"
#include "level/game_data_mgr.h"
#include "ui/main_task_controller.h"
#include "ui/praise_helper.h"
#include "ui/ui_mgr.h"

namespace {

constexpr int NewsLevel = 21;  // younger players aren't told of new versions

UserModule& User() {
    return DataManager::Get<UserModule>();
}
SettingData& Setting() {
    return DataManager::Get<SettingData>();
}

// Wanted at level 2 until the prompt counts as accepted. A stored vl:first of 1 is first copied
// into the user's save as acceptance, so the last test needs one flag.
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

// With no stored version, or below level 21, the running version is recorded first, so the
// comparison gets two equal versions. From level 21 on, the old version stays stored until the
// popup is dismissed and SetRewardsVersion replaces it.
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
    // A check below level 21 moves the tip time to tomorrow, so a player who then reaches 21 isn't
    // told on the same day.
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

bool IsLevelReadyWanted() {
    auto& run = GameDataMgr::Instance();
    const std::vector<int>* levels = GlobalConf::GetArray(GlobalConfig::AutoPopLevelView);
    const int level = User().Level;
    // The table must hold exactly two numbers, the first and last level, both included: with 10
    // and 20, levels 10 and 20 pass while 9 and 21 don't.
    if (!run.IsGameBack || User().EnergyEmpty() || PraiseHelper::IsLevelPassReview(run.Level) || !levels ||
        levels->size() != 2 || level < levels->front() || level > levels->back()) {
        return false;
    }
    // The task's isStillWanted reads this flag, so a true left from earlier would cancel the popup
    // just asked for.
    Cache.IsOpenLevelReady = false;
    return true;
}

// Needs the IsLevelPassReview result that IsLevelReadyWanted rejects, so one finished level
// doesn't ask for both popups.
bool IsReviewWanted() {
    auto& run = GameDataMgr::Instance();
    return run.IsGameBack && PraiseHelper::HasPraise() && PraiseHelper::IsLevelPassReview(run.Level);
}

void AskForReview(const Action& done) {
    UIMgr::Instance->SetTouchEnable(true, 30);
    UIMgr::Instance->SetAutoMoveIn(true);
    PraiseHelper::ShowLevelReview();
    done();
}

const HomeTask Tasks[] = {
    {"PromptView", IsPromptWanted, {"PromptView", PopType::Normal}, {.endsAtHome = true}},
    {"VersionUpdateReward",
     IsUpdateRewarded,
     {"RenewClaim"},
     {.dismissed = SetRewardsVersion, .movesIn = true, .pause = 0.3}},
    {"VersionTip", IsUpdateThere, {"Renew"}, {.dismissed = TellOfVersionTomorrow, .pause = 0.2}},
    {"BuyLife", HasNoLives, {"MoreLives", PopType::Normal}},
    {"LevelReady",
     IsLevelReadyWanted,
     {"LevelsReady", PopType::Normal},
     {.isStillWanted = [] { return !Cache.IsOpenLevelReady; }, .movesIn = true}},
};
const RegisterMainTask Review({"Praise", IsReviewWanted, AskForReview});

}  // namespace
