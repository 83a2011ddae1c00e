#include "tutorial/guide_main_data.h"

#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "level/run/game_data_mgr.h"
#include "support/player_test.h"

namespace {

using HomeGuide = PlayerTest;

TEST_F(HomeGuide, AdvancedPlayersSkipIt) {
    const struct {
        int level, build, step, then;
    } Cases[] = {{1, 1090, 1000, 1000}, {2, 1090, 1000, 1001}, {2, 1090, 1001, 1002}, {3, 1090, 1000, 1002},
                 {2, 1048, 1000, 1002}, {1, 1048, 1000, 1000}, {9, 1090, 1002, 1002}};
    auto& user = User();
    for (const auto& test : Cases) {
        user.Level = test.level;
        user.MainGuideId = test.step;
        Setting().AdsAppCode = test.build;
        GuideMainData::Verify();
        EXPECT_EQ(user.MainGuideId, test.then) << test.level << " " << test.build << " " << test.step;
    }
}

TEST_F(HomeGuide, WinningTheFirstLevelAdvancesIt) {
    for (const int level : {1, 2}) {
        ASSERT_TRUE(GameDataMgr::Instance().ReadyGame(level));
        GameDataMgr::Instance().GameOver(true);
        EXPECT_EQ(User().MainGuideId, int(GuideID::Buid));
    }
}

}  // namespace
