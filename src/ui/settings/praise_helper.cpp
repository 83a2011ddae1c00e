#include "ui/settings/praise_helper.h"

#include <algorithm>

#include "core/log_help.h"
#include "core/phone.h"
#include "foundation/neighbours.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "ui/neighbours.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr int LastSceneReview = 101;  // from this level on, unlocking a room doesn't prompt

struct Review : Singleton<Review> {
    int level = -1;      // the next level that prompts; -1: not looked up yet
    int retryCount = 0;  // consecutive failures of the in-app review
};

std::vector<int> ReviewLevels() {
    return FireBaseHelper::Instance().GetArrayValue(RemoteGameInfo::PraiseLevels);
}

void NextReviewLevel(int level) {
    const std::vector<int> levels = ReviewLevels();
    if (levels.size() < 2) return;
    const auto next = std::ranges::find_if(levels, [&](int one) { return one >= level; });
    if (next != levels.end()) Review::Instance().level = *next;
}

}  // namespace

namespace PraiseHelper {

void TryShowInAppReview() {
    if (User().PraiseNum > int(ReviewLevels().size())) return;
    Review& review = Review::Instance();
    const bool shown = VLInAppReview::TryToShow();
    review.level++;
    review.retryCount = shown ? 0 : review.retryCount + 1;
    if (!shown) return;
    User().AddPraiseNum();
    NextReviewLevel(User().Level);
}

void TryGogoGooglePraise() {
    if (User().IsFinishPraise()) return;
    UIMgr::Instance->PopView("Praise1", PopType::CloseAll, PopupStyle::Bounce);
    User().AddPraiseNum();
}

bool IsLevelPassReview(int level) {
    if (!VLInAppReview::IsSupportInAppReview() && User().IsFinishPraise()) return false;
    Review& review = Review::Instance();
    if (review.level < 0 || review.retryCount > 1) {
        review.level = std::max(review.level, 0);
        review.retryCount = 0;
        NextReviewLevel(level);
    }
    return level == review.level;
}

void LevelPassPrepare(int level) {
    if (!IsLevelPassReview(level + 1)) return;
    if (VLInAppReview::IsSupportInAppReview()) VLInAppReview::Prepare();
    LogHelp::LogDebug(LogLabel::System, "LevelPassPrepare");
}

bool HasPraise() {
    return !Neighbours::isAdDisabled() && !DataManager::IsSlowStartUser() && User().IsBeyondTime();
}

void UnlockScenePrepare() {
    if (VLInAppReview::IsSupportInAppReview() && User().PraiseNum < 1) VLInAppReview::Prepare();
}

void UnlockSceneTryReview() {
    if (Neighbours::isInGarden() || !HasPraise()) return;
    if (FireBaseHelper::Instance().GetIntValue(RemoteGameInfo::PraiseBuild) != 1) {
        return LogHelp::LogDebug(LogLabel::System, "rooms ask for no review");
    }
    if (!VLInAppReview::IsSupportInAppReview()) {
        TryGogoGooglePraise();
    } else if (User().Level < LastSceneReview && User().PraiseNum < 1 && VLInAppReview::TryToShow()) {
        User().AddPraiseNum();
    }
}

}  // namespace PraiseHelper
