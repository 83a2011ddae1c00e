/*
 * Checks the table of ball records: lookups by id and by type with colour, and what becomes of
 * balls whose record is incomplete. The table is a singleton, so the fixture frees it on both
 * sides of a test, and each test loads the records it needs before it builds a board.
 */
#include "board/pieces/ball_config.h"

#include <gtest/gtest.h>

#include "support/expect_log.h"
#include "support/play.h"

namespace {

class BallRecords : public testing::Test {
    void SetUp() override { BallConfMgr::Free(); }
    void TearDown() override { BallConfMgr::Free(); }
};

TEST_F(BallRecords, AreFoundByIdAndMakeTheGiftBox) {
    LoadBallRecords();
    const BallConfMgr& records = BallConfMgr::Instance();
    const BallConfig* box = records.GetBallConfig(BallConfig::RandGiftElementId);
    ASSERT_TRUE(box);
    EXPECT_EQ(box->Layer, 2);
    EXPECT_EQ(box->ClassType, BubbleType::GiftBall);
    EXPECT_EQ(records.GetBallConfig(12345), nullptr);
    // An unknown id gives a null record but a layer of 0, so callers of GetLayer can't tell it
    // from a real 0.
    EXPECT_EQ(records.GetLayer(12345), 0);
    EXPECT_EQ(BallConfClassify::GetBubbleConfigByColor(BubbleType::SpriteBall, EColorType::Green)->Id, 32);
    EXPECT_EQ(BallConfClassify::GetBubbleConfigByColor(BubbleType::Stone, EColorType::Green), nullptr);
}

// Such balls keep their config instead of switching to a missing one.
TEST_F(BallRecords, IncompleteOnesAreLoggedAndKept) {
    BallConfMgr::Instance().Init(ParseJson(R"({"BallConfigs": [
        {"ClassType": 1, "Id": 1, "ColorType": 1}, {"ClassType": 1, "Id": 2, "ColorType": 2},
        {"ClassType": 1, "Id": 3, "ColorType": 3}, {"ClassType": 1, "Id": 4, "ColorType": 4}, {"ClassType": 2, "Id": 5},
        {"ClassType": 25, "Id": 33, "Params": [5]},
        {"ClassType": 11, "Id": 70, "ColorType": 3},
        {"ClassType": 28, "Id": 38, "ColorType": 2}]})"));
    for (const char* lack :
         {"ball 33 lacks a direction", "ball 70 lacks a next colour", "ball 38 lacks a second colour"}) {
        EXPECT_TRUE(Logged(lack)) << lack;
    }
    LevelConf level;
    level.gameMold = GameType::CleanAll;
    level.ChessList = {{0, {33}}, {1, {70}}, {2, {38}}, {3, {1}}};
    Play play(level);
    // A shot at -1 reaches no cell but still plays a round, which gives the three balls their
    // chance to change.
    EXPECT_TRUE(play.Shoot(-1));
    EXPECT_EQ(play.At(0)->ConfigId(), 33);
    // Colour number 3 is Blue, so ball 70 still has the colour of its own record.
    EXPECT_EQ(play.At(1)->ColorType(), EColorType::Blue);
    EXPECT_EQ(play.At(2)->ViceColor(), EColorType::None);
}

}  // namespace
