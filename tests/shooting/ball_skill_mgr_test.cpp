#include "shooting/ball_skill_mgr.h"

#include <gtest/gtest.h>

#include <set>

#include "board/grid/convert_coord.h"
#include "support/play.h"

namespace {

std::string Full(int rows) {
    std::string text;
    for (int row = 0; row < rows; row++) text += std::string(row % 2 ? 10 : 11, '#') + '\n';
    return text;
}

TEST(Skills, StrikeTheirCells) {
    struct Case {
        int skill;
        size_t cells;
        int fairies;
    };
    const Case cases[] = {{1, 19, 0},   {2, 12, 0},  {3, 28, 0},  {4, 11, 0},   {5, 31, 0},    {6, 28, 0},
                          {7, 53, 0},   {8, 7, 2},   {9, 19, 2},  {10, 20, 2},  {12, 21, 2},   {14, 53, 0},
                          {15, 115, 0}, {256, 1, 0}, {512, 5, 0}, {1024, 7, 0}, {4096, 115, 0}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.skill);
        Play play(Full(20), "r", {}, GameType::CleanAll);
        const int target = ConvertCoord::GetOffsetCoord(5, 12);
        std::set<int> cells;
        for (const Hex& cell : BallSkillMgr::SkillCells(ConvertCoord::QoffsetToHex(target), SkillType(c.skill))) {
            cells.insert(cell.GetHexToOffset());
        }
        EXPECT_EQ(cells.size(), c.cells);
        const int before = play.Board().GameBallNum();
        play.Board().CalculateBallSkill(*play.At(target), SkillType(c.skill));
        EXPECT_EQ(before - play.Board().GameBallNum(), int(c.cells));
        EXPECT_EQ(play.Board().FairyList.empty() ? 0 : int(play.Board().FairyList[0].size()), c.fairies);
    }
}

TEST(Skills, AddUpForOneShotAndAnItemStandsAlone) {
    Play play(Full(4), "rrr", {}, GameType::CleanAll);
    GameBase& board = play.Board();
    EXPECT_TRUE(board.AddBallSkillState(SkillType::OneRow));
    EXPECT_TRUE(board.AddBallSkillState(SkillType::ThreeCircle));
    EXPECT_FALSE(board.AddPropSkill(SkillType::RemoveColor));
    EXPECT_TRUE(play.Shoot(42));  // three rows: the shot's and the one above hold balls
    EXPECT_EQ(play.Text(), "# # # # # # # # # # #\n # # # # # # # # # #\n# # # # # # # # # # #\n");
    EXPECT_EQ(board.BallSkill(), SkillType::None);
    EXPECT_TRUE(board.AddPropSkill(SkillType::FourSkill));
    EXPECT_FALSE(board.AddBallSkillState(SkillType::OneRow));
    EXPECT_TRUE(board.RemovePropSkill());
}

TEST(Skills, TheRainbowTakesTheCommonestColour) {
    Play play("r b b o b r\n # . . # .", "rrr", {}, GameType::CleanAll);
    EXPECT_TRUE(play.Board().AddPropSkill(SkillType::RemoveColor));
    EXPECT_TRUE(play.Shoot(12));
    EXPECT_EQ(play.Text(), "r . . o . r\n # . . #\n");
}

TEST(Skills, LookAndTimeHaveDefaults) {
    EXPECT_EQ(BallSkillMgr::GetWipeWaitTime(SkillType::None), 0.08f);
    EXPECT_EQ(BallSkillMgr::GetWipeWaitTime(SkillType::ShortRow), 0.1f);
    EXPECT_EQ(BallSkillMgr::GetWipeBeginWaitTime(SkillType::FourSkill), 1.7f);
    EXPECT_EQ(BallSkillMgr::GetSkillBallIndex(SkillType::ShortRow), "");
}

TEST(Skills, TheBurstingNebulaSendsAFairyForEachNeighbour) {
    Play play("r b o g\n b . .", "rrr", {}, GameType::CleanAll);
    BallSkillMgr::Instance().UseNebulSkill1(*play.At(1), SkillType::CreateNebulaFairy);
    EXPECT_EQ(play.Text(), ". . . g\n");
    EXPECT_EQ(play.Board().ElemInfoDic.at(1)->WipeMap.size(), 4u);
    ASSERT_EQ(play.Board().FairyList.size(), 1u);
    EXPECT_EQ(play.Board().FairyList[0].size(), 3u);
}

}  // namespace
