#include "services/ads/ads_module.h"

#include "core/event_bus.h"
#include "support/player_test.h"

namespace {

class VideoCounters : public PlayerTest {
protected:
    static AdsModule& ads() { return DataManager::Get<AdsModule>(); }
};

TEST_F(VideoCounters, BeginAnewEachDay) {
    Restart();  // the first start has no file yet
    ads().FreeGoldNum = 2;
    ads().TurnProgress = 3;
    ads().Save();
    clock->Advance(86399);
    Restart();
    EXPECT_EQ(ads().FreeGoldNum, 2);
    clock->Advance(1);
    Restart();
    EXPECT_EQ(ads().FreeGoldNum, 0);
    EXPECT_EQ(ads().TurnProgress, 3);
    ads().FreeGoldNum = 2;
    EnumEvent::Dispatch(EventDefine::ANewDay);  // while the program runs
    EXPECT_EQ(ads().FreeGoldNum, 0);
}

TEST_F(VideoCounters, OfAnOlderVersionGoOn) {
    Restart();
    ads().TurnNum = 7;
    ads().Save();
    Restart();
    EXPECT_EQ(ads().TurnNum, 0);
    EXPECT_EQ(ads().TurnTableAllNum, 7);
    EXPECT_EQ(ads().TurnProgress, 7);
}

}  // namespace
