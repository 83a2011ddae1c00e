// Fairies, from their release to their hit.
#include <set>

#include "board/views/create_ball.h"
#include "support/level_scene.h"

namespace {

struct Sender {
    int ball;
    int waiting;  // nodes visible before the launch
    int struck;   // minimum number of balls hit
};

// Names are compared by their beginning because instances carry a suffix such as "(Clone)". Each
// match adds 1, as a bool turned into an int.
int CountWaiting() {
    int waiting = 0;
    for (const Ref<Node>& node : CreateBall::Instance->GetBallParent()->Children()) {
        waiting += node->Name().starts_with("FairyCtrl") || node->Name().starts_with("FX_Special_GemStar");
    }
    return waiting;
}

// Wipes a cell without a shot. The skill is worked out from the ball while it still lies in its
// cell, then the ball itself joins the targets, and StayOverToWipe comes last because it acts on
// what was gathered before.
void Strike(GameBase& board, int cell) {
    GameTypeMgr::Instance().AddStandbyState(StandbyState::PlayEffect);
    board.CalculateBallSkill(*board.GetBallBaseByIndex(cell), SkillType::OneArea);
    board.AddTargetBall(cell);
    board.StayOverToWipe();
}

TEST(Fairies, StrikeTheirTargetsAndLeaveNothingBehind) {
    const Sender senders[] = {
        {50, 4, 4},  // wishing bottle
        {63, 1, 6},  // gem ball: its neighbours
        {31, 1, 1},  // fairy ball
    };
    for (const Sender& sender : senders) {
        SCOPED_TRACE(sender.ball);
        // Row 0 has 11 cells, so the x, fifth in row 1, is cell 15, the one struck below.
        const LevelScene level("r b g r b g r b g r b\n g r b g x r b g r b\nb r g b r g r b g r b", "rr",
                               {{'x', {sender.ball}}}, GameType::CleanAll);
        level.UntilReady();
        GameBase& board = level.Board();
        const int balls = board.GameBallNum();
        Strike(board, 15);
        // Long enough for the waiting nodes to appear, too short for them to set out.
        level.Run(0.02);
        EXPECT_EQ(CountWaiting(), sender.waiting);
        level.UntilReady();
        // The 1 is the sender itself. With the 32 balls drawn above, a wishing bottle must leave
        // at most 32 - 1 - 4 = 27. It is an upper bound because balls that lose their hold fall as
        // well.
        EXPECT_LE(board.GameBallNum(), balls - 1 - sender.struck);
        level.Run(3);
        EXPECT_EQ(CountWaiting() + MainGame::Instance->SkillEffectTf()->ChildCount(), 0);
    }
}

TEST(Fairies, WhatWaitsInACellMovesWithTheBoard) {
    std::string rows;
    // Nine full rows hold 5 * 11 + 4 * 10 = 95 cells, so row 9 starts at 95 and its x is cell 99.
    for (int row = 0; row < 9; row++) rows += row % 2 ? "r b g r b g r b g r\n" : "g r b g r b g r b g r\n";
    rows += ". . . . x . . . . .\n";  // the rows below hang from it
    for (int pair = 0; pair < 2; pair++) rows += ". . . . r b . . . . .\n. . . . g . . . . .\n";
    const std::pair<int, const char*> kinds[] = {{63, "FX_Special_GemStarReady"}, {73, "FX_Special_TBStar_Loop"}};
    for (const auto& [ball, effect] : kinds) {
        SCOPED_TRACE(effect);
        const LevelScene level(rows, "rr", {{'x', {ball}}}, GameType::CleanAll);
        level.UntilReady();
        const int cell = 99;
        const float before = CreateBall::Instance->GetSquareByIndex(cell).y;
        float slid = 0;
        Strike(level.Board(), cell);
        // At most six seconds in steps of 0.01, so that the position is compared while the board
        // is sliding and not just at its end.
        for (int frame = 0; frame < 600 && !GameTypeMgr::Instance().StateIsPlayGame(); frame++) {
            level.Run(0.01);
            const Ref<Node> waiting = MainGame::Instance->fields.GameRoot->FindBelow(std::string(effect) + "(Clone)");
            // The effect exists for only part of the time. If it never appeared, slid would stay 0
            // and the check after the loop would fail.
            if (!waiting) continue;
            const Point at = CreateBall::Instance->GetSquareByIndex(cell);
            ASSERT_NEAR(Distance(waiting->WorldPosition(), at), 0, 0.01);
            slid = before - at.y;
        }
        // The cell must sink by more than three rows while the effect waits in it, or the test
        // would prove nothing about following the board.
        EXPECT_GT(slid, 3);
    }
}

TEST(Fairies, LoseATargetThatAnAircraftHasCarriedOff) {
    // The gem ball is cell 5. The ball with the aircraft is cell 15, which touches 4 and 5 and so
    // hangs from the gem ball alone: it is a target of the gem ball and loses its hold in the same
    // shot.
    Play play("b . . . . *\n . . . . a", "rr", {{'*', {63}}, {'a', {3, 1035}}}, GameType::CleanAll);
    const BallBase* carried = play.At(15);
    ASSERT_TRUE(play.Shoot(6));
    EXPECT_FALSE(play.At(5));
    EXPECT_FALSE(carried->IsWiped());
    // Index() is the cell it has landed in, and the board must hold the same ball there.
    EXPECT_EQ(play.At(carried->Index()), carried) << play.Text();
}

TEST(Fairies, PreferTheKindsThatTheLevelLists) {
    using enum BubbleType;
    const struct {
        std::vector<BubbleType> listed;
        std::set<int> cells;  // allowed targets
    } cases[] = {
        {{IceShell}, {3}},        {{SafeCat}, {1}}, {{IceShell, SafeCat}, {1, 3}},
        {{Stone, IceShell}, {3}},  // a stone is a second choice, so it has no weight
        {{Stone}, {0, 1, 3, 4}},   // then any first choice will do
    };
    for (const auto& [listed, cells] : cases) {
        LevelConf level = ReadLevel("b G # i o", "r", {{'i', {3, 1001}}}, GameType::CleanAll);
        level.SpriteBallTypes = listed;
        Play play(level);
        // Each seed starts from this same board, since a round would otherwise take balls away
        // from the next one.
        const HeadlessGame::Moment start = play->Save();
        std::set<int> chosen;
        for (int seed = 0; seed < 40; seed++) {
            play->Load(start);
            SeedRandom(seed);
            const auto fairy = std::make_shared<FairySkill>(SkillType::FairySkill | SkillType::OneArea, nullptr);
            play.Board().AddFairyToList(fairy, 0);
            play.Board().SmallRoundEnd();
            ASSERT_TRUE(fairy->TrigBall());
            chosen.insert(fairy->TrigBall()->Index());
        }
        // Equal sets demand two things: no cell outside the list is ever chosen, and each allowed
        // one turns up within the 40 seeds.
        EXPECT_EQ(chosen, cells);
    }
}

TEST(Fairies, OfASkillIgnoreTheListAndTakeOneBallEach) {
    LevelConf level = ReadLevel("b # G", "r", {}, GameType::CleanAll);
    level.SpriteBallTypes = {BubbleType::SafeCat};
    Play play(level);
    std::vector<std::shared_ptr<FairySkill>> fairies;
    for (int i = 0; i < 4; i++) {
        // Without the FairySkill flag the level's list doesn't count, so the stone and the blue
        // ball are hit too. Three balls for four fairies leave the last one without a target.
        play.Board().AddFairyToList(fairies.emplace_back(std::make_shared<FairySkill>(SkillType::OneArea, nullptr)), 0);
    }
    EXPECT_TRUE(play.Board().SmallRoundEnd());
    EXPECT_EQ(play.Board().GameBallNum(), 0);
    EXPECT_TRUE(fairies.back()->NoneTarget());
}

}  // namespace
