#include "events/treasure/gift_bag_module.h"

#include <algorithm>

#include "events/treasure/treasure_gift_conf.h"
#include "events/treasure/treasure_helper.h"
#include "foundation/neighbours.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "inventory/prop_module.h"
#include "level/run/game_data_mgr.h"
#include "support/player_test.h"

namespace {

using enum PropID;

class TreasureGarden : public PlayerTest {
protected:
    TreasureGarden() { DataManager::Get<UserModule>().Level = 201; }
    void SetTimeLeft(int64_t seconds) { clock->utcMilliseconds = (GlobalConf::GetTreasureEnd() - seconds) * 1000; }
    void Join() {
        TreasureHelper::InitEndTime();
        event().SetJoinTreasure();
        event().SetIsInTreasureRoom(true);
    }
    GiftBagModule& event() { return DataManager::Get<GiftBagModule>(); }
    PropModule& items() { return DataManager::Get<PropModule>(); }
};

TEST_F(TreasureGarden, OpensAfterTheLastLevelForAtLeastAnHour) {
    SetTimeLeft(1);
    EXPECT_TRUE(TreasureHelper::JudgeOpenTreasure());
    DataManager::Get<UserModule>().Level = 200;
    EXPECT_FALSE(TreasureHelper::JudgeOpenTreasure());
    constexpr int Length = 28 * 86400;  // then the next event begins
    for (const auto& [left, given] :
         {std::pair{-5, Length - 5}, {0, Length}, {1, 3600}, {3599, 3600}, {3600, 3600}, {9999, 9999}}) {
        SetTimeLeft(left);
        TreasureHelper::InitEndTime();
        EXPECT_EQ(event().TimeLeft(), given) << left;
    }
}

TEST_F(TreasureGarden, PlaysEachOldLevelOnceACycle) {
    SetTimeLeft(99999);
    EXPECT_EQ(AskNeighbours().treasureLevel(), 0);
    Join();
    std::vector<int> played;
    for (int round = 0; round < 28; round++) {
        played.push_back(AskNeighbours().treasureLevel());
        EXPECT_EQ(event().ReturnGiftLevel(), played.back());
        event().AddGiftLevel();
    }
    EXPECT_TRUE(event().GiftLevelRangeList.empty());
    std::ranges::sort(played);
    std::vector<int> all;
    for (int level = 111; level <= 140; level++) {
        if (level != 130 && level != 131) all.push_back(level);  // the end of a part; one that explains
    }
    EXPECT_EQ(played, all);
    EXPECT_GT(event().ReturnGiftLevel(), 110);
    EXPECT_EQ(AskNeighbours().treasureRound(), 29);
    event().SetLastGiftLevel();
    event().SetCurGiftRangeLevel(0);
    EXPECT_EQ(event().GiftLevelRangeList, all);
    EXPECT_GT(event().CurRangeLevel, 110);
}

TEST_F(TreasureGarden, PaysRoundsInKeysAndMedals) {
    SetTimeLeft(99999);
    Join();
    auto& run = GameDataMgr::Instance();
    for (const int count : {1, 2}) {
        const int keys = items().GetPropNum(GiftKey), gold = items().GetPropNum(Gold),
                  level = event().ReturnGiftLevel();
        ASSERT_TRUE(run.ReadyGame(level));
        EXPECT_EQ(run.Report.RoundId, count);
        run.OnPlay();
        run.OnLeave(TALevelEndStatus::Fail);
        EXPECT_EQ(event().ReturnGiftLevel(), level);
        run.ReadyGame(level);
        run.OnPlay();
        run.GameOver(true);
        EXPECT_EQ(items().GetPropNum(GiftKey), keys + count);
        EXPECT_EQ(items().GetPropNum(Gold), gold);
        EXPECT_EQ(event().GiftOldKeyNum, keys);
        items().Add(DoubleReward, 600);
    }
    EXPECT_EQ(DataManager::Runtime().GetRunMedal(), 3);
    EXPECT_EQ(DataManager::Runtime().GetRunMedalBtnNum(), 2);
    EXPECT_EQ(DataManager::Get<UserModule>().Level, 201);
}

TEST_F(TreasureGarden, OpensBoxesWithKeys) {
    items().Add(GiftKey, 3);
    EXPECT_EQ(event().GetKeyProgress(), 150);
    const int gold = items().GetPropNum(Gold);
    EXPECT_TRUE(event().OpenBox());
    EXPECT_EQ(items().GetPropNum(Gold), gold + 120);
    EXPECT_EQ(event().GetKeyProgress(), 33);
    EXPECT_FALSE(event().OpenBox());
    EXPECT_EQ(event().GiftAwardLevel, 2);

    for (const int box : {18, 19, 20, 21}) {
        event().GiftAwardLevel = box;
        const RewardList drawn = event().ReturnTreasureAward();
        EXPECT_EQ(drawn.size(), 3u);
        for (int i = 0; i < 20; i++) EXPECT_EQ(event().ReturnTreasureAward(), drawn);
        items().Add(GiftKey, event().ReturnTreasureKeyNeed());
        EXPECT_TRUE(event().OpenBox());
        EXPECT_TRUE(event().RangeAwards.empty());
    }
}

TEST(TreasureGiftTable, IgnoresAnOddLastNumber) {
    TreasureGiftConf boxes;
    boxes.ParseText(R"({"1": {"Rewards": [1, 50, 5], "RandomBonus": [71]}})");
    EXPECT_EQ(boxes.Find(1)->Rewards, (RewardList{{Gold, 50}}));
    EXPECT_TRUE(boxes.Find(1)->RandomBonus.empty());
}

TEST_F(TreasureGarden, MedalsGrowAndPayOnce) {
    const int gold = items().GetPropNum(Gold);
    EXPECT_FALSE(event().GetMedalRewardsed()) << "the player has not joined";
    Join();
    items().AddMedal(31);
    EXPECT_TRUE(event().RaiseMedal());
    EXPECT_FALSE(event().RaiseMedal());
    EXPECT_EQ(event().MedalAwardLevel, 3);
    EXPECT_EQ(items().GetPropNum(Medal), 1);
    items().AddMedal(35 + 120);
    event().RaiseMedal();
    EXPECT_TRUE(event().IsMedalLevelMax());
    EXPECT_TRUE(event().GetMedalRewardsed());
    EXPECT_FALSE(event().GetMedalRewardsed());
    event().FinishTreasure();
    EXPECT_FALSE(event().GetMedalRewardsed()) << "or the next event's award would be gone";
    EXPECT_EQ(items().GetPropNum(Gold), gold + 3000);
}

TEST_F(TreasureGarden, FinishingResetsProgressForTheNextEvent) {
    SetTimeLeft(99999);
    Join();
    event().ReturnGiftLevel();
    items().Add(GiftKey, 9);
    items().AddMedal(9);
    const int64_t end = event().EndTime;
    event().FinishTreasure();
    EXPECT_EQ(items().GetPropNum(GiftKey) + items().GetPropNum(Medal) + DataManager::Runtime().GetRunMedal(), 0);
    EXPECT_FALSE(event().IsOpenTreasure || event().IsInTreasureRoom || event().CurRangeLevel);
    EXPECT_EQ(event().EndTime, end);
    EXPECT_EQ(event().TreasureState, TreasureState::Finished);
    Join();
    EXPECT_EQ(event().JoinNum, 2);
}

}  // namespace
