#include "events/treasure/gift_bag_module.h"

#include <algorithm>

#include "events/treasure/medal_conf.h"
#include "events/treasure/treasure_gift_conf.h"
#include "events/treasure/treasure_helper.h"
#include "foundation/neighbours.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/level_conf_mgr.h"
#include "inventory/prop_module.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/neighbours.h"
#include "support/player_test.h"
#include "tutorial/guide_define.h"

namespace {

using enum PropID;

class TreasureGarden : public PlayerTest {
protected:
    TreasureGarden() { User().Level = LastLevel + 1; }
    void SetTimeLeft(int64_t seconds) { clock->utcMilliseconds = (GlobalConf::GetTreasureEnd() - seconds) * 1000; }
    void Join() {
        TreasureHelper::InitEndTime();
        Garden().SetJoinTreasure();
        Garden().SetIsInTreasureRoom(true);
    }

    const int LastLevel = LevelConfMgr::GetMaxLevel();
};

TEST_F(TreasureGarden, OpensAfterTheLastLevelForAtLeastAnHour) {
    SetTimeLeft(1);
    EXPECT_TRUE(TreasureHelper::JudgeOpenTreasure());
    User().Level = LastLevel;
    EXPECT_FALSE(TreasureHelper::JudgeOpenTreasure());
    constexpr int Length = 28 * 86400;  // then the next event begins
    for (const auto& [left, given] :
         {std::pair{-5, Length - 5}, {0, Length}, {1, 3600}, {3599, 3600}, {3600, 3600}, {9999, 9999}}) {
        SetTimeLeft(left);
        Garden().SetTreasureState(TreasureState::Finished);  // the last event
        TreasureHelper::InitEndTime();
        EXPECT_EQ(Garden().TimeLeft(), given) << left;
        EXPECT_EQ(Garden().TreasureState, TreasureState::Unlock) << left;
    }
}

TEST_F(TreasureGarden, PlaysEachOldLevelOnceACycle) {
    SetTimeLeft(99999);
    EXPECT_EQ(Neighbours::treasureLevel(), 0);
    Join();
    std::vector<int> all;  // except the ends of parts and the levels with a tutorial
    for (int level = 111; level <= LastLevel - 60; level++) {
        if (level % 20 != 10 && GuideDefine::GuideLevels(level).empty()) all.push_back(level);
    }
    std::vector<int> played;
    for (size_t round = 0; round < all.size(); round++) {
        played.push_back(Neighbours::treasureLevel());
        EXPECT_EQ(Garden().ReturnGiftLevel(), played.back());
        Garden().AddGiftLevel();
    }
    EXPECT_TRUE(Garden().GiftLevelRangeList.empty());
    std::ranges::sort(played);
    EXPECT_EQ(played, all);
    EXPECT_GT(Garden().ReturnGiftLevel(), 110);
    EXPECT_EQ(Neighbours::treasureRound(), int(all.size()) + 1);
    Garden().SetLastGiftLevel();
    Garden().SetCurGiftRangeLevel(0);
    EXPECT_EQ(Garden().GiftLevelRangeList, all);
    EXPECT_GT(Garden().CurRangeLevel, 110);
}

TEST_F(TreasureGarden, PaysRoundsInKeysAndMedals) {
    SetTimeLeft(99999);
    Join();
    auto& run = GameDataMgr::Instance();
    for (const int count : {1, 2}) {
        const int keys = Inventory().GetPropNum(GiftKey), gold = Inventory().GetPropNum(Gold),
                  level = Garden().ReturnGiftLevel();
        ASSERT_TRUE(run.ReadyGame(level));
        EXPECT_EQ(run.Report.RoundId, count);
        run.OnPlay();
        run.OnLeave(TALevelEndStatus::Fail);
        EXPECT_EQ(Garden().ReturnGiftLevel(), level);
        run.ReadyGame(level);
        run.OnPlay();
        run.GameOver(true);
        EXPECT_EQ(Inventory().GetPropNum(GiftKey), keys + count);
        EXPECT_EQ(Inventory().GetPropNum(Gold), gold);
        EXPECT_EQ(Garden().GiftOldKeyNum, keys);
        Inventory().Add(DoubleReward, 600);
    }
    EXPECT_EQ(Runtime().GetRunMedal(), 3);
    EXPECT_EQ(Runtime().GetRunMedalBtnNum(), 2);
    EXPECT_EQ(User().Level, LastLevel + 1);
}

TEST_F(TreasureGarden, OpensBoxesWithKeys) {
    Inventory().Add(GiftKey, 3);
    EXPECT_EQ(Garden().GetKeyProgress(), 150);
    const int gold = Inventory().GetPropNum(Gold);
    EXPECT_TRUE(Garden().OpenBox());
    EXPECT_EQ(Inventory().GetPropNum(Gold), gold + ConfigMgr::Get<TreasureGiftConf>().Find(1)->Rewards[0].count);
    EXPECT_EQ(Garden().GetKeyProgress(), 33);
    EXPECT_FALSE(Garden().OpenBox());
    EXPECT_EQ(Garden().GiftAwardLevel, 2);

    for (const int box : {18, 19, 20, 21}) {
        Garden().GiftAwardLevel = box;
        const RewardList drawn = Garden().ReturnTreasureAward();
        EXPECT_EQ(drawn.size(), 3u);
        for (int i = 0; i < 20; i++) EXPECT_EQ(Garden().ReturnTreasureAward(), drawn);
        Inventory().Add(GiftKey, Garden().ReturnTreasureKeyNeed());
        EXPECT_TRUE(Garden().OpenBox());
        EXPECT_TRUE(Garden().RangeAwards.empty());
    }
}

TEST(TreasureGiftTable, IgnoresAnOddLastNumber) {
    TreasureGiftConf boxes;
    boxes.ParseText(R"({"1": {"Rewards": [1, 50, 5], "RandomBonus": [71]}})");
    EXPECT_EQ(boxes.Find(1)->Rewards, (RewardList{{Gold, 50}}));
    EXPECT_TRUE(boxes.Find(1)->RandomBonus.empty());
}

TEST_F(TreasureGarden, MedalsGrowAndPayOnce) {
    const int gold = Inventory().GetPropNum(Gold);
    EXPECT_FALSE(Garden().GetMedalRewardsed()) << "the player has not joined";
    Join();
    Inventory().AddMedal(31);
    EXPECT_TRUE(Garden().RaiseMedal());
    EXPECT_FALSE(Garden().RaiseMedal());
    EXPECT_EQ(Garden().MedalAwardLevel, 3);
    EXPECT_EQ(Inventory().GetPropNum(Medal), 1);
    Inventory().AddMedal(35 + 120);
    Garden().RaiseMedal();
    EXPECT_TRUE(Garden().IsMedalLevelMax());
    EXPECT_TRUE(Garden().GetMedalRewardsed());
    EXPECT_FALSE(Garden().GetMedalRewardsed());
    Garden().FinishTreasure();
    EXPECT_FALSE(Garden().GetMedalRewardsed()) << "or the next event's award would be gone";
    EXPECT_EQ(Inventory().GetPropNum(Gold), gold + ConfigMgr::Get<MedalConf>().Find(5)->Rewards[0].count);
}

TEST_F(TreasureGarden, FinishingResetsProgressForTheNextEvent) {
    SetTimeLeft(99999);
    Join();
    Garden().ReturnGiftLevel();
    Inventory().Add(GiftKey, 9);
    Inventory().AddMedal(9);
    const int64_t end = Garden().EndTime;
    Garden().FinishTreasure();
    EXPECT_EQ(Inventory().GetPropNum(GiftKey) + Inventory().GetPropNum(Medal) + Runtime().GetRunMedal(), 0);
    EXPECT_FALSE(Garden().IsOpenTreasure || Garden().IsInTreasureRoom || Garden().CurRangeLevel);
    EXPECT_EQ(Garden().EndTime, end);
    EXPECT_EQ(Garden().TreasureState, TreasureState::Finished);
    Join();
    EXPECT_EQ(Garden().JoinNum, 2);
}

}  // namespace
