// The end of a round and its events.
#include <gtest/gtest.h>

#include <set>

#include "board/board_hosts.h"
#include "support/play.h"
#include "support/told.h"

namespace {

TEST(Round, TheLastBallMayWin) {
    Play play("r r", "r", {}, GameType::CleanAll);
    // Cell 11 touches both red balls, so the shot completes three and leaves the board empty.
    EXPECT_TRUE(play.Shoot(11));
    EXPECT_TRUE(play->IsWon());
}

TEST(Round, ShotsThatRemoveNothingAreCounted) {
    struct Run : LevelHost {
        int invalid = 0;
        void AddInvalidRound() override { invalid++; }
    };
    auto owned = std::make_unique<Run>();
    // SetHost takes ownership, so this reference is the only way left to read the count. It ends
    // with SetHost(nullptr) below, which also keeps the host out of later tests.
    Run& run = *owned;
    SetHost(std::move(owned));
    Play play("r r b b", "rrrrr", {}, GameType::CleanAll);
    EXPECT_TRUE(play.Shoot(-1));
    // Cell 14 touches only the blue ball at 3, so the red shot stays. Together with the shot at no
    // cell that makes two, while the shot at 11 completes three reds and doesn't count.
    EXPECT_TRUE(play.Shoot(14));
    EXPECT_TRUE(play.Shoot(11));
    EXPECT_EQ(run.invalid, 2);
    SetHost(nullptr);
}

TEST(Round, AShotInAFireflysCellIsRemovedOnce) {
    Play play("r r k b", "rrr", {{'k', {79}}}, GameType::CleanAll);
    Told told({EventDefine::EmptyBallWipe});
    int removed = 0;
    EnumEvent::Register(EventDefine::GameSmallRoundDrop, [&] { removed = play.Board().Statistics.RemoveNum; });
    // The shot lands in cell 2, which the firefly holds, and joins the reds at 0 and 1. Three
    // removals at 10 energy each give the 30 below, so a shot counted twice would show in both
    // numbers.
    EXPECT_TRUE(play.Shoot(2));
    EXPECT_EQ(removed, 3);
    EXPECT_EQ(told.list.size(), 1u);
    EXPECT_EQ(play.Board().GetEnergy(EColorType::Red), 30);
}

TEST(Round, EnergyComesFromMatchesAndFallsButNotFromSkills) {
    Play play("r r r b b\n b . . . b", "rrrr", {}, GameType::CleanAll);
    // The shot and the three reds give 4 * 10. The blue ball at 11 hung from cells 0 and 1 and
    // falls for another 10, while the one at 15 still hangs from cell 4.
    EXPECT_TRUE(play.Shoot(12));
    EXPECT_EQ(play.Board().GetEnergy(EColorType::Red), 40);
    EXPECT_EQ(play.Board().GetEnergy(EColorType::Blue), 10);  // the one that fell
    play.Board().AddBallSkillState(SkillType::OneRow);
    EXPECT_TRUE(play.Shoot(14));
    // The row skill takes blue balls away, but Blue stays at 10.
    EXPECT_EQ(play.Board().GetEnergy(EColorType::Blue), 10);
}

TEST(Round, AWinStreakReplacesPlainBallsFirst) {
    Play play("r # d @ k k", "r", {{'d', {38}}, {'k', {1, 1026}}}, GameType::CleanAll);
    const std::vector<int> cells = play.Board().GetReplaceListRandom(3);
    ASSERT_EQ(cells.size(), 3u);
    // The two coloured balls, at 0 and 2, come first. The third place goes to cell 1 or 3, so it
    // isn't checked.
    EXPECT_EQ((std::vector{cells[0], cells[1]}), (std::vector{0, 2}));
    EXPECT_TRUE(play.Board().GetReplaceListRandom(0).empty());
    EXPECT_EQ(play.Board().GetReplaceListRandom(9).size(), 4u);  // chained balls are never replaced
    play.Board().WinStreakRandomReplaceOne(0, 87);
    EXPECT_EQ(play.At(0)->BubbleType(), BubbleType::Boom2rBall);
    EXPECT_EQ(play.Board().CollectNum(), 1);
    play.Board().WinStreakRandomReplace({0, 1, 2, 3});
    EXPECT_EQ(play.At(2)->BubbleType(), BubbleType::Boom2rBall);
    EXPECT_EQ(play.At(3)->BubbleType(), BubbleType::SnowBall);
}

TEST(Round, RandomColoursComeFromTheScreenThenFromTheLevel) {
    const struct {
        const char* rows;
        std::set<EColorType> butGreen;
    } cases[] = {
        {"r g b", {EColorType::Red, EColorType::Blue}},
        {"g #", {EColorType::Green}},  // the only one
        {"# #", {EColorType::Orange}},
    };
    for (const auto& [rows, butGreen] : cases) {
        LevelConf level = ReadLevel(rows, "rrr", {}, GameType::CleanAll);
        level.TotolColors = {EColorType::Orange};
        Play play(level);
        ASSERT_TRUE(play.Shoot(-1));  // the screen's colours are noted at the end of a round
        std::set<EColorType> drawn;
        // The argument is the colour to avoid, which is returned only if the screen has no other.
        // Forty draws make it all but certain that each remaining colour turns up.
        for (int i = 0; i < 40; i++) drawn.insert(play.Board().RandomColor(EColorType::Green));
        EXPECT_EQ(drawn, butGreen) << rows;
    }
}

}  // namespace
