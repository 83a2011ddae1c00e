// What each kind does to a shot, and a shot to it.
#include <gtest/gtest.h>

#include "balls/elements.h"
#include "balls/round_balls.h"
#include "shooting/born_box_mgr.h"
#include "support/play.h"

namespace {

struct Shot {
    const char *what, *before;
    std::vector<int> kind;  // config ids for the character 'k'
    int target;
    const char* after;
};

void Check(const std::vector<Shot>& shots) {
    for (const Shot& shot : shots) {
        SCOPED_TRACE(shot.what);
        Play play(shot.before, "rrrrrr", {{'k', shot.kind}}, GameType::CleanAll);
        EXPECT_TRUE(play.Shoot(shot.target));
        EXPECT_EQ(play.Text(), shot.after);
    }
}

TEST(Balls, Colours) {
    Check({
        {"a red and orange ball loses its red", "r r k # #", {38}, 12, ". . o # #\n"},
        {"a blue and red one keeps its blue", "r r k # #", {44}, 12, ". . b # #\n"},
        {"under ice it keeps both, and loses the ice", "r r k # #", {38, 1001}, 12, ". . ro# #\n"},
        {"an infect ball takes the colour of what was wiped", "r r k b b", {27}, 11, ". . rIb b\n"},
        {"a variant ball makes plain balls of special ones", "k @ # r # #", {73}, 11, ". r r r # #\n r\n"},
        {"a dyeing ball gives its surroundings one colour", "k r o b b r # #", {68}, 11, ". b b b b r # #\n b\n"},
        {"a ghost firefly takes a shot into its cell and is solid afterwards", "r r k b", {79}, 2, ". . oyb\n"},
        {"a solid firefly joins its colour and is a ghost afterwards", "r k b k", {74}, 11, ". . b rY\n"},
    });
}

TEST(Balls, Skills) {
    Check({
        {"fire",
         "# # # k # # # #\n # # . # # # #\n # # # # # # #",
         {23},
         13,
         "# . . . . . # #\n # . . . . # #\n# # . . . # #\n"},
        {"the bomb",
         "# # # # # # # #\n # # # k # # #\n # # # . # # #",
         {87},
         24,
         "# # # . . # # #\n # # . . . # #\n# # # . . # #\n"},
        {"snow", "# # # #\n # k . #\n # # #", {22}, 13, "# # # #\n"},
        {"a rocket to the right", "# r k # # #", {33}, 12, "# r\n . r\n"},
        {"a fairy ball in a group sends a fairy to another ball", "r r k # # b", {29}, 12, ". . . # #\n"},
        {"a bottle sends four fairies", "b b k # # b r g", {50}, 12, ". b . # # . . g\n"},
        {"chains hold a fire ball", "# k # # # r", {23, 1026}, 12, "# %-# # # r\n . r\n"},
    });
}

TEST(Balls, Surroundings) {
    Check({
        {"a plate breaks", "# k # r", {37}, 12, "# . # r\n . r\n"},
        {"a wolf eats the shot", "# k # #", {21}, 12, "# W # #\n"},
        {"a cloud breaks, and what it held falls", "# . k .\n . . # r", {20}, 12, "#\n"},
        {"a cloud holds up what hangs from it",
         "r # # #\n\n . . . k\n . . . b",
         {20},
         11,
         "r # # #\n r\n. . . ~\n . . . b\n"},
        {"a cloud goes when nothing touches it", "r # # #\n\n . . . k", {20}, 11, "r # # #\n r\n"},
        {"with a button it only loses that", "r # # #\n\n . . . k", {20, 1037}, 11, "r # # #\n r\n. . . ~\n"},
        {"a shot opens a gift at the end of its round", "r k r", {1, 9998}, 12, "r r r\n . r\n"},
        {"a closed cover keeps its ball out of groups and opens", "r r k r", {1, 1003}, 11, ". . rsr\n"},
        {"a helmet is knocked off", "# k # r", {2, 1036}, 12, "# o # r\n . r\n"},
        {"an aircraft carries its ball to its colour", "r r # b\n k", {3, 1035}, 12, ". . # b ba\n"},
    });
}

TEST(Balls, ABlackHoleBurstsWithItsSecondShot) {
    Play play("# k # # # # #", "rrrrrr", {{'k', {72}}}, GameType::CleanAll);
    EXPECT_TRUE(play.Shoot(12));
    EXPECT_EQ(play.Text(), "# H # # # # #\n");
    EXPECT_TRUE(play.Shoot(12));
    EXPECT_EQ(play.Text(), ". . . . # # #\n");
}

TEST(Balls, ClocksCountOnScreenAndPayWhatIsLeft) {
    Play play("b k b # # #", "bbbbbb", {{'k', {71}}}, GameType::CleanAll);
    const int before = BornBoxMgr::Instance().GetRemainNum();
    for (int target : {15, 24}) EXPECT_TRUE(play.Shoot(target));
    EXPECT_EQ(dynamic_cast<ClockBall*>(play.At(1))->GetCurAddNum(), 3);
    EXPECT_TRUE(play.Shoot(12));
    EXPECT_EQ(BornBoxMgr::Instance().GetRemainNum(), before - 3 + 3);
}

TEST(Balls, AClockThatAClimbBringsOnScreenCountsFromTheNextRoundOn) {
    std::string rows = "k\n#\n#\n#\n#\n##########\n";
    for (int row = 6; row < 13; row++) rows += "#\n";
    Play play(rows + "rrrrrrrrrr", "rrrrrr", {{'k', {71}}}, GameType::Upwards);
    const auto& clock = dynamic_cast<ClockBall&>(*play.At(0));
    EXPECT_TRUE(play.Shoot(147));  // opens the way up to row 6
    EXPECT_EQ(clock.GetCurAddNum(), 5);
    EXPECT_TRUE(play.Shoot(-1));
    EXPECT_EQ(clock.GetCurAddNum(), 4);
}

TEST(Balls, AVariantBallSparesPetsAndFairiesButNotASuperFairy) {
    Play play("B f V S # # # # r", "rrrrrr", {{'f', {31}}, {'V', {73}}, {'S', {88, 1026}}}, GameType::CleanAll);
    EXPECT_TRUE(play.Shoot(12));
    EXPECT_EQ(play.At(0)->BubbleType(), BubbleType::SafeCat);
    EXPECT_EQ(play.At(1)->BubbleType(), BubbleType::SpriteBall);
    EXPECT_EQ(play.At(3)->BubbleType(), BubbleType::Rezoru);
    EXPECT_TRUE(play.At(3)->IsLocked());
}

TEST(Balls, AVariantBallChangesTheBallUnderAButtonButLeavesTheButton) {
    Play play("V # k # # # r", "rrrrrr", {{'V', {73}}, {'k', {11, 1039}}}, GameType::CleanAll);
    EXPECT_TRUE(play.Shoot(11));
    EXPECT_EQ(play.At(2)->BubbleType(), BubbleType::Rezoru);
    const ButtonBall* button = play.At(2)->GetElement<ButtonBall>();
    ASSERT_TRUE(button);
    EXPECT_EQ(button->GetCurLevel(), 3);
}

TEST(Balls, ATurnBallNeverPutsTwoIntoOneCell) {
    // In the middle of the board all neighbours rotate; at the edge a ball that can't move blocks those behind it.
    Play middle("r o b\n g k #\n # # #", "rrrrrr", {{'k', {25}}}, GameType::CleanAll);
    EXPECT_TRUE(middle.Shoot(-1));
    EXPECT_EQ(middle.Text(), "r b #\n o U #\n# g #\n");
    Play edge("k b # r\n g", "rrrrrr", {{'k', {25}}}, GameType::CleanAll);
    EXPECT_TRUE(edge.Shoot(-1));
    EXPECT_EQ(edge.Text(), "U b # r\n g\n");
}

TEST(Elements, ALockOpensItsChainsUpToTheirEnd) {
    // The lock on the red ball opens to the left and to the right.
    Play play("e f l f e f", "rrrrrr", {{'l', {1, 1011}}, {'f', {1, 1026}}, {'e', {1, 1029}}}, GameType::CleanAll);
    for (int target : {12, 13}) EXPECT_TRUE(play.Shoot(target));
    EXPECT_EQ(play.Text(), "r r . r r r-\n");
}

TEST(Elements, AButtonLosesOneLevelToASkillAndKeepsItsBall) {
    Play play("# % # k", "rrrrrr", {{'%', {23}}, {'k', {3, 1039}}}, GameType::CleanAll);
    EXPECT_TRUE(play.Shoot(11));
    EXPECT_EQ(play.Text(), ". . . bc\n");
    EXPECT_EQ(play.At(3)->GetElement<ButtonBall>()->GetCurLevel(), 2);
}

TEST(Elements, LinkedButtonsGoWithTheLastHitOfOne) {
    LevelConf level;
    level.gameMold = GameType::CleanAll;
    level.BallList = {1, 1, 1, 1};
    level.TotolColors = {EColorType::Red};
    level.ChessList = {{0, {11}}, {1, {11, 1038}}, {3, {11, 1040}}, {5, {1}}};
    level.ButtonLinkConf = {{1, {1, 3}}};
    Play play(level);
    EXPECT_TRUE(play.Shoot(11));
    EXPECT_EQ(play.Text(), "# #c. #c. r\n r\n");
    EXPECT_TRUE(play.Shoot(12));
    EXPECT_EQ(play.Text(), "# # . # . r\n r r\n");
}

}  // namespace
