#include "events/collect/collect_act_module.h"

#include "foundation/config_mgr.h"
#include "foundation/user_module.h"
#include "support/player_test.h"

namespace {

constexpr int64_t Monday = 1767571200;  // 5 January 2026, midnight UTC
constexpr int64_t Hour = 3600, Day = 24 * Hour;

class CollectEvent : public PlayerTest {
protected:
    void SetNow(int64_t now) { clock->utcMilliseconds = now * 1000; }
    CollectActModule& event() { return DataManager::Get<CollectActModule>(); }
};

TEST_F(CollectEvent, ChangesTwiceAWeekAndInTheLastHourAlready) {
    struct Case {
        int64_t now;
        CollectType type;
        int lastDay;  // Monday is 0
    };
    constexpr CollectType Tomato = CollectType::Tomato, Drop = CollectType::Drop;
    for (const Case& each :
         {Case{0, Tomato, 3}, Case{3 * Day + 23 * Hour - 1, Tomato, 3}, Case{3 * Day + 23 * Hour, Drop, 6},
          Case{5 * Day, Drop, 6}, Case{6 * Day + 23 * Hour - 1, Drop, 6}, Case{6 * Day + 23 * Hour, Tomato, 10}}) {
        SetNow(Monday + each.now);
        int64_t end = 0;
        EXPECT_EQ(CollectActModule::CurPeriodsEndTime(end), each.type) << each.now;
        EXPECT_EQ(end, Monday + (each.lastDay + 1) * Day - 1) << each.now;
    }
}

TEST_F(CollectEvent, WaitsWithTheNextPeriodUntilALevelsThingsAreCounted) {
    SetNow(Monday);
    EXPECT_FALSE(event().StartNewCollectAct());
    DataManager::Get<UserModule>().Level = CollectActModule::OpenLevel();
    EXPECT_TRUE(event().StartNewCollectAct());
    event().SaveCacheData(10, true, 3);
    event().SaveCacheData(0, false, 1);
    SetNow(event().PeriodsEndTime);
    EXPECT_TRUE(event().IsInCollectAct());
    SetNow(event().PeriodsEndTime + 1);
    EXPECT_FALSE(event().StartNewCollectAct());
    event().GetRewardCallback();
    event().GetRewardCallback();
    EXPECT_EQ(event().CollectNum, 60);
    EXPECT_EQ(event().GetCurCollectLevel(), 2);
    EXPECT_TRUE(event().StartNewCollectAct());
    EXPECT_EQ(event().CollectNum, 0);
    EXPECT_EQ(event().GrandTotalNum, 2);
}

TEST_F(CollectEvent, StagesAreDoneAtTheirTotals) {
    const auto& table = ConfigMgr::Get<CollectAwardConf>();
    const int first = table.Find(1)->TotalCollect, last = table.GetMaxTotalCollect(), count = int(table.Rows().size());
    for (const auto& [total, done, current] : {std::array{first - 1, 0, 1}, {first, 1, 2}, {last, count, count}}) {
        EXPECT_EQ(table.CollectCompleteLevel(total), done);
        EXPECT_EQ(table.GetCollectConfByTotalNum(total)->Level, current);
    }
}

}  // namespace
