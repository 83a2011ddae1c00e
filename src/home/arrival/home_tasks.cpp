// Home tasks that belong to no event: terms prompt, out of lives, pre-level popup, store review, wardrobe hint.
#include "core/phone.h"
#include "engine/base/log.h"
#include "engine/platform/settings.h"
#include "foundation/cache.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/arrival/home_task.h"
#include "home/pages/bottom_switch.h"
#include "level/run/game_data_mgr.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"
#include "ui/settings/praise_helper.h"

namespace {

bool IsPromptWanted() {
    if (StoredSettings().Int("vl:first") == 1 && !User().IsAcceptPrompt) {
        User().SetIsAcceptPrompt(true);
    }
    return !User().IsAcceptPrompt && User().Level == 2;
}

bool HasNoLives() {
    return !Cache.IsFirstMain && User().EnergyEmpty();
}

bool IsLevelReadyWanted() {
    auto& attempt = GameDataMgr::Instance();
    const std::span<const int> levels = GlobalConf::GetArray(GlobalConfig::AutoPopLevelView);
    const int level = User().Level;
    if (!attempt.IsGameBack || User().EnergyEmpty() || PraiseHelper::IsLevelPassReview(attempt.Level) ||
        levels.size() != 2 || level < levels.front() || level > levels.back()) {
        return false;
    }
    Cache.IsOpenLevelReady = false;
    return true;
}

bool IsReviewWanted() {
    auto& attempt = GameDataMgr::Instance();
    return attempt.IsGameBack && PraiseHelper::HasPraise() && PraiseHelper::IsLevelPassReview(attempt.Level);
}

void AskForReview(const Action& done) {
    UIMgr::Instance->SetAutoMoveIn(true);
    const int level = GameDataMgr::Instance().Level;
    if (!PraiseHelper::IsLevelPassReview(level)) {
        LogError("IsLevelPassReview Run: {}", level);
    } else if (VLInAppReview::IsSupportInAppReview()) {
        PraiseHelper::TryShowInAppReview();
    } else {
        PraiseHelper::TryGogoGooglePraise();
    }
    done();
}

void PointAtWardrobe(const Action& done) {
    const Action show{BottomSwitch::Instance.Get(), &BottomSwitch::ShowRoleClothesGuide};
    if (HomeView::Instance->IsUIOut()) {
        HomeView::Instance->UIMoveIn(show);
    } else {
        show();
    }
    done();
}

const HomeTask MainTaskPromptView(EMainTaskType::PromptView, IsPromptWanted, {"PromptView", PopType::Normal},
                                  {.endsAtHome = true});
const HomeTask MaintaskBuyLife(EMainTaskType::BuyLife, HasNoLives, {"MoreLives", PopType::Normal});
const HomeTask MainTaskLevelReady(EMainTaskType::LevelReady, IsLevelReadyWanted, {"LevelsReady", PopType::Normal},
                                  {.isStillWanted = [] { return !Cache.IsOpenLevelReady; }, .movesIn = true});
const RegisterMainTask MainTaskPraise({EMainTaskType::Praise, IsReviewWanted, AskForReview});
const RegisterMainTask MainTaskRoleGuide({EMainTaskType::RoleGuide, BottomSwitch::IsRoleGuideDue, PointAtWardrobe});

}  // namespace
