// Plays the shipped levels with random shots and checks the board's invariants.
#include <gtest/gtest.h>

#include "board/grid/convert_coord.h"
#include "foundation/tables/level_conf_mgr.h"
#include "support/play.h"

namespace {

bool BorrowsColor(const BallBase& ball) {
    return ball.BubbleType() == BubbleType::RoundRandom || ball.BubbleType() == BubbleType::MirrorBall;
}

void ExpectOrder(const GameBase& board) {
    std::array<bool, 5> colors{};
    int balls = 0;
    for (int index : board.OccupiedCells()) {
        const BallBase* ball = board.GetBallBaseByIndex(index);
        ASSERT_TRUE(ball) << index;
        balls++;
        EXPECT_EQ(ball->Index(), index);
        EXPECT_EQ(ball->BubbleState(), BubbleState::None) << index;
        EXPECT_FALSE(ball->IsWiped()) << index;
        if (!BorrowsColor(*ball)) colors[size_t(ball->ColorType())] = colors[size_t(ball->ViceColor())] = true;
    }
    EXPECT_EQ(balls, board.GameBallNum());
    board.ForeachStandbyBalls([](int id) { ADD_FAILURE() << "ball " << id << " is still in the air"; });
    for (int color = 1; color <= 4; color++) {
        EXPECT_EQ(board.HasBallColor(EColorType(color)), colors[size_t(color)]) << "colour " << color;
    }
}

// Anywhere beside a ball, with whatever is armed.
void ShootSomewhere(HeadlessGame& game) {
    GameBase& board = game.Board();
    std::vector<int> targets;
    for (int index : board.OccupiedCells()) {
        for (int next : ConvertCoord::Neighbors(index)) {
            if (next >= 0 && board.IsBallAdjacent(next)) targets.push_back(next);
        }
        if (board.GetBallBaseByIndex(index)->IsLaunchTarget()) targets.push_back(index);
    }
    if (LookRandom().Below(3) == 0) board.AddBallSkillState(SkillType(1 << LookRandom().Below(4)));
    game.Shoot({targets.empty() ? -1 : targets[size_t(LookRandom().Below(int(targets.size())))]});
}

TEST(AnyLevel, StaysConsistentUnderRandomShots) {
    LoadBallRecords();
    for (int number = 1; number <= LevelConfMgr::GetMaxLevel(); number += number < 20 ? 5 : 1) {
        SCOPED_TRACE(number);
        const auto level = LevelConfMgr::LoadFile(number);
        ASSERT_TRUE(level);
        Play play(*level);
        for (int shot = 0; shot < 12 && !play->IsOver(); shot++) {
            ShootSomewhere(*play.operator->());
            ExpectOrder(play.Board());
            if (HasFailure()) FAIL() << "shot " << shot << "\n" << play->Text();
        }
    }
}

// The same seed and shots give the same game, also after something else was tried out.
TEST(AnyLevel, IsDeterministic) {
    LoadBallRecords();
    for (int number : {46, 93, 110, 127, 161}) {
        SCOPED_TRACE(number);
        Play play(*LevelConfMgr::LoadFile(number));
        ShootSomewhere(*play.operator->());
        const HeadlessGame::Moment moment = play->Save();
        std::string texts[2];
        for (std::string& text : texts) {
            play->Load(moment);
            LookRandom().Seed(7);
            for (int shot = 0; shot < 5; shot++) ShootSomewhere(*play.operator->());
            text = play->Text();
        }
        EXPECT_EQ(texts[0], texts[1]);
    }
}

}  // namespace
