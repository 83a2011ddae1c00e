#include "engine/platform/application.h"
#include "foundation/saves/user_module.h"
#include "services/local/local_phone.h"
#include "support/player_test.h"
#include "ui/settings/praise_helper.h"

namespace {

class Praise : public PlayerTest {};

TEST_F(Praise, AsksAfterCertainLevelsAndMovesOn) {
    SetPhone(MakeLocalPhone(false));
    SetServiceOption("review", "shown");
    UserModule& user = User();
    user.Level = 40;
    EXPECT_FALSE(PraiseHelper::IsLevelPassReview(40));
    EXPECT_TRUE(PraiseHelper::IsLevelPassReview(101));  // the first of the list
    user.Level = 102;
    PraiseHelper::TryShowInAppReview();
    EXPECT_EQ(user.PraiseNum, 1);
    EXPECT_FALSE(PraiseHelper::IsLevelPassReview(102));
    EXPECT_TRUE(PraiseHelper::IsLevelPassReview(301));
    SetServiceOption("review", "unsupported");
}

}  // namespace
