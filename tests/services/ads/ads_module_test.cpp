#include "services/ads/ads_module.h"

#include "core/event_bus.h"
#include "support/player_test.h"

namespace {

using VideoCounters = PlayerTest;

TEST_F(VideoCounters, BeginAnewEachDay) {
    Restart();  // the first start has no file yet
    Ads().FreeGoldNum = 2;
    Ads().TurnProgress = 3;
    Ads().Save();
    clock->Advance(86399);
    Restart();
    EXPECT_EQ(Ads().FreeGoldNum, 2);
    clock->Advance(1);
    Restart();
    EXPECT_EQ(Ads().FreeGoldNum, 0);
    EXPECT_EQ(Ads().TurnProgress, 3);
    Ads().FreeGoldNum = 2;
    EnumEvent::Dispatch(EventDefine::ANewDay);  // while the program runs
    EXPECT_EQ(Ads().FreeGoldNum, 0);
}

TEST_F(VideoCounters, OfAnOlderVersionGoOn) {
    Restart();
    Ads().TurnNum = 7;
    Ads().Save();
    Restart();
    EXPECT_EQ(Ads().TurnNum, 0);
    EXPECT_EQ(Ads().TurnTableAllNum, 7);
    EXPECT_EQ(Ads().TurnProgress, 7);
}

}  // namespace
