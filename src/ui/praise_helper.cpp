#include "ui/praise_helper.h"

#include <algorithm>

#include "core/phone.h"
#include "foundation/data_manager.h"
#include "foundation/fire_base_helper.h"
#include "foundation/neighbours.h"
#include "foundation/user_module.h"
#include "ui/ui_mgr.h"

namespace {

constexpr int LastSceneReview = 101;  // from this level on rooms don't ask any more

int ReviewLevel = -1;  // the next level to ask after; -1: not looked up yet
int Failures = 0;      // of the system's sheet, in a row

UserModule& User() {
    return DataManager::Get<UserModule>();
}

std::vector<int> ReviewLevels() {
    return FireBaseHelper::Instance().GetArrayValue(RemoteGameInfo::PraiseLevels);
}

void NextReviewLevel(int level) {
    const std::vector<int> levels = ReviewLevels();
    if (levels.size() < 2) return;
    const auto next = std::ranges::find_if(levels, [&](int one) { return one >= level; });
    if (next != levels.end()) ReviewLevel = *next;
}

void TryShowInAppReview() {
    if (User().PraiseNum > int(ReviewLevels().size())) return;
    const bool shown = VLInAppReview::TryToShow();
    ReviewLevel++;
    Failures = shown ? 0 : Failures + 1;
    if (!shown) return;
    User().AddPraiseNum();
    NextReviewLevel(User().Level);
}

void AskByPopup() {
    if (User().IsFinishPraise()) return;
    UIMgr::Instance->PopView("Praise1", PopType::CloseAll, PopupStyle::Bounce);
    User().AddPraiseNum();
}

}  // namespace

namespace PraiseHelper {

bool IsLevelPassReview(int level) {
    if (!VLInAppReview::IsSupportInAppReview() && User().IsFinishPraise()) return false;
    if (ReviewLevel < 0) {
        ReviewLevel = 0;
        NextReviewLevel(level);
    }
    if (Failures > 1) {
        NextReviewLevel(level);
        Failures = 0;
    }
    return level == ReviewLevel;
}

void LevelPassPrepare(int level) {
    if (VLInAppReview::IsSupportInAppReview() && IsLevelPassReview(level + 1)) VLInAppReview::Prepare();
}

bool HasPraise() {
    return !AskNeighbours().isAdDisabled() && !DataManager::IsSlowStartUser() && User().IsBeyondTime();
}

void ShowLevelReview() {
    VLInAppReview::IsSupportInAppReview() ? TryShowInAppReview() : AskByPopup();
}

void UnlockScenePrepare() {
    if (VLInAppReview::IsSupportInAppReview() && User().PraiseNum < 1) VLInAppReview::Prepare();
}

void UnlockSceneTryReview() {
    if (AskNeighbours().isInGarden() || !HasPraise()) return;
    if (FireBaseHelper::Instance().GetIntValue(RemoteGameInfo::PraiseBuild) != 1) return;
    if (!VLInAppReview::IsSupportInAppReview()) {
        AskByPopup();
    } else if (User().Level < LastSceneReview && User().PraiseNum < 1 && VLInAppReview::TryToShow()) {
        User().AddPraiseNum();
    }
}

}  // namespace PraiseHelper
