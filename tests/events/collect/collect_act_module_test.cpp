#include "events/collect/collect_act_module.h"

#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "inventory/prop_conf.h"
#include "inventory/prop_module.h"
#include "support/player_test.h"
#include "support/recorded_reports.h"

namespace {

constexpr int64_t Monday = 1767571200;  // 5 January 2026, midnight UTC
constexpr int64_t Hour = 3600, Day = 24 * Hour;

class Collecting : public PlayerTest {
protected:
    void SetNow(int64_t now) { clock->utcMilliseconds = now * 1000; }
    // The game's own rows change whenever its rewards are tuned.
    template <class Table>
    static void SetTable(std::string_view rows) {
        const_cast<Table&>(ConfigMgr::Get<Table>()).ParseText(rows);
    }
};

TEST_F(Collecting, PeriodChangesTwiceAWeekAnHourBeforeMidnight) {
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
        const CollectPeriod period = CollectActModule::CurPeriodsEndTime();
        EXPECT_EQ(period.type, each.type) << each.now;
        EXPECT_EQ(period.endTime, Monday + (each.lastDay + 1) * Day - 1) << each.now;
    }
}

TEST_F(Collecting, NextPeriodWaitsUntilPendingItemsAreClaimed) {
    SetNow(Monday);
    EXPECT_FALSE(CollectEvent().StartNewCollectAct());
    User().Level = CollectActModule::OpenLevel();
    EXPECT_TRUE(CollectEvent().StartNewCollectAct());
    CollectEvent().SaveCacheData(10, true, 3);
    CollectEvent().SaveCacheData(0, false, 1);
    SetNow(CollectEvent().PeriodsEndTime);
    EXPECT_TRUE(CollectEvent().IsInCollectAct());
    SetNow(CollectEvent().PeriodsEndTime + 1);
    EXPECT_FALSE(CollectEvent().StartNewCollectAct());
    EXPECT_TRUE(Logged("CollectAct award not claimed"));
    CollectEvent().ClaimCache();
    CollectEvent().ClaimCache();
    EXPECT_EQ(CollectEvent().CollectNum, 60);
    EXPECT_EQ(CollectEvent().GetCurCollectLevel(), 2);
    EXPECT_TRUE(CollectEvent().StartNewCollectAct());
    EXPECT_EQ(CollectEvent().CollectNum, 0);
    EXPECT_EQ(CollectEvent().GrandTotalNum, 2);
}

TEST_F(Collecting, ItemsForACompleteEventDoNotHoldUpTheNextPeriod) {
    User().Level = CollectActModule::OpenLevel();
    EXPECT_TRUE(CollectEvent().StartNewCollectAct());
    CollectEvent().SaveCacheData(10, false, 1);
    CollectEvent().CollectNum = CollectEvent().GetCurCollectConf().GetMaxTotalCollect();
    CollectEvent().Validate();
    SetNow(CollectEvent().PeriodsEndTime + 1);
    EXPECT_TRUE(CollectEvent().StartNewCollectAct());
}

TEST_F(Collecting, GrantsAndReportsEveryCompletedStage) {
    SetTable<CollectAwardConf>(R"({
        "1": {"TotalCollect": 40, "Reward": [1, 40]},
        "2": {"TotalCollect": 100, "Reward": [14, 1800]},
        "3": {"TotalCollect": 200, "Reward": [101, 1]},
        "4": {"TotalCollect": 300, "Reward": [10005, 60]},
        "5": {"TotalCollect": 400, "Reward": [1, 80]},
        "6": {"TotalCollect": 500, "Reward": [60, 1]},
        "7": {"TotalCollect": 600, "Reward": [52, 2]}
    })");
    SetTable<PropConf>(R"({"101": {"PropType": 2, "Params": [1, 60, 51, 1, 52, 1]}})");
    const struct {
        int total, yield;
        std::vector<int> rewards, stages;
    } cases[] = {
        {0, 39, {}, {}},
        {39, 1, {1, 40}, {1}},
        {100, 100, {1, 60, 51, 1, 52, 1}, {3}},  // a gift is unpacked
        {90,
         310,
         {1, 140, 14, 1800, 51, 1, 52, 1, 10005, 60},
         {2, 3, 4, 5}},  // also among other stages; the gold is summed and comes first
        {400, 250, {60, 1, 52, 2}, {6, 7}},
    };
    PropModule& items = Inventory();
    for (const auto& [total, yield, rewards, stages] : cases) {
        RecordedReports reports;
        CollectEvent().CollectNum = total;
        CollectEvent().SaveCacheData(yield, false, 1);
        EXPECT_EQ(CollectEvent().CacheRewards(), ParseRewards(rewards)) << total;
        const int gold = items.GetPropNum(PropID::Gold);
        CollectEvent().ClaimCache();
        CollectEvent().ClaimCache();
        EXPECT_EQ(items.GetPropNum(PropID::Gold) - gold, !rewards.empty() && rewards[0] == 1 ? rewards[1] : 0) << total;
        std::vector<int> reported;
        for (const auto& [name, properties] : reports.events) {
            if (name == "qz_collect_upgrade") reported.push_back(int(properties["stage"].Int()));
        }
        EXPECT_EQ(reported, stages) << total;
        EXPECT_EQ(CollectEvent().CollectNum, total + yield);
    }
}

TEST_F(Collecting, StagesAreDoneAtTheirTotals) {
    const auto& table = ConfigMgr::Get<CollectAwardConf>();
    const int first = table.Find(1)->TotalCollect, last = table.GetMaxTotalCollect(), count = int(table.Rows().size());
    for (const auto& [total, done, current] : {std::array{first - 1, 0, 1}, {first, 1, 2}, {last, count, count}}) {
        EXPECT_EQ(table.CollectCompleteLevel(total), done);
        EXPECT_EQ(table.GetCollectConfByTotalNum(total)->Level, current);
    }
}

}  // namespace
