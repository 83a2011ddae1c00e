// Where balls land that an aircraft has carried off.
#include <gtest/gtest.h>

#include <set>

#include "support/play.h"

namespace {

TEST(Standby, BallsLandBesideTheirColourInCellsOfTheirOwn) {
    const struct {
        const char *name, *rows;
        size_t flying;
        std::set<int> cells;  // allowed landing cells
    } cases[] = {
        {"beside the same colour", "b # # # r r # # # # g\n . . . . a", 1, {11}},
        {"never in one cell twice", "# b # # r r r # # # g\n . . . . a a", 2, {11, 12}},
        {"beside any ball, and not below the kept rows", "# # . . r r . . . . g\n . . . . a", 1, {2, 9, 11, 12, 20}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        // The landing cell is random, so several seeds are tried for each board.
        for (int seed = 0; seed < 10; seed++) {
            Play play(each.rows, "rr", {{'a', {3, 1035}}}, GameType::CleanAll);
            SeedRandom(seed);
            std::vector<BallBase*> carried;
            // Cells 11 to 20 are row 1, where just the balls with an aircraft lie at the start.
            // Pointers are kept because their indexes change.
            for (int index = 11; index < 21; index++) {
                if (play.At(index)) carried.push_back(play.At(index));
            }
            // The shot goes to the right of the last one and joins the reds above. In the first
            // case it lands at 16, completes three with cells 4 and 5, and so takes away what held
            // the ball at 15.
            ASSERT_TRUE(play.Shoot(carried.back()->Index() + 1));
            std::set<int> landed;
            for (const BallBase* ball : carried) {
                EXPECT_EQ(play.At(ball->Index()), ball);
                EXPECT_TRUE(each.cells.contains(ball->Index())) << ball->Index();
                landed.insert(ball->Index());
            }
            // A set keeps equal cells once, so two balls in one cell would make it too small.
            EXPECT_EQ(landed.size(), each.flying);
        }
    }
}

TEST(Standby, BallsCanBeTakenBackToTheirCells) {
    Play play("r . . g\n a", "rr", {{'a', {3, 1035}}}, GameType::CleanAll);
    GameBase& board = play.Board();
    const BallBase* carried = play.At(11);
    // Wiping by hand instead of shooting stops the round between the fall and the landing. The
    // ball at 11 hung from cell 0 only, so it is now in standby and its cell is empty.
    board.AddWipeBall(*play.At(0), SkillType::None);
    board.CalculateDropOutBall();
    ASSERT_TRUE(board.IsInStandby(carried->Id()));
    EXPECT_FALSE(board.IsHaveBallInDic(11));
    board.RebackStandbyBall();
    EXPECT_FALSE(board.IsInStandby(carried->Id()));
    EXPECT_EQ(play.At(11), carried);
    EXPECT_EQ(carried->BubbleState(), BubbleState::None);
}

}  // namespace
