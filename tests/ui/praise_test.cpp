#include "core/phone.h"
#include "foundation/user_module.h"
#include "support/player_test.h"
#include "ui/praise_helper.h"

namespace {

class Praise : public PlayerTest {};

TEST_F(Praise, AsksAfterCertainLevelsAndMovesOn) {
    ThePhone().reviews = true;
    UserModule& user = DataManager::Get<UserModule>();
    user.Level = 40;
    EXPECT_FALSE(PraiseHelper::IsLevelPassReview(40));
    EXPECT_TRUE(PraiseHelper::IsLevelPassReview(101));  // the first of the list
    user.Level = 102;
    PraiseHelper::ShowLevelReview();
    EXPECT_EQ(user.PraiseNum, 1);
    EXPECT_FALSE(PraiseHelper::IsLevelPassReview(102));
    EXPECT_TRUE(PraiseHelper::IsLevelPassReview(301));
    ThePhone().reviews = false;
}

}  // namespace
