// Ball views and the board builder.
#include "board/grid/flower_layout.h"
#include "board/views/create_ball.h"
#include "core/game_theme.h"
#include "foundation/tables/level_conf_mgr.h"
#include "level/modes/rotate_map_game_mold.h"
#include "support/level_scene.h"

namespace {

std::string Picture(const Ref<BallCtrl>& ball) {
    return ball->node->Get<Sprite>()->fields.picture.Key();
}

TEST(BoardViews, EveryBallLiesInItsCell) {
    const LevelScene level(
        "r o b . g \n"
        " # @ . r");
    EXPECT_EQ(Picture(level.At(0)), "board/ball-red");
    EXPECT_EQ(Picture(level.At(11)), "board/ball-stone");
    EXPECT_FALSE(level.At(3));
    EXPECT_FALSE(level.At(-1));
    const CreateBall& builder = *CreateBall::Instance;
    const Point first = builder.GetSquareByIndex(0);
    // Columns are 0.98 apart and the sixth of eleven lies at x = 0, so the first is at -5 * 0.98.
    EXPECT_NEAR(first.x, -4.9f, 1e-4f);
    for (const int index : {0, 4, 12, 14}) {
        const Point ball = level.At(index)->node->WorldPosition(), cell = builder.GetSquareByIndex(index);
        EXPECT_NEAR(Distance(ball, cell), 0, 1e-4f) << index;
    }
    // Odd rows are shifted by half a column, and a row is about 0.98 * √3 / 2 high.
    EXPECT_NEAR(Distance(builder.GetSquareByIndex(11) - first, {0.49f, -0.84868f}), 0, 1e-4f);
    // Two rows make 21 cells, so this is the first cell of row 80. Even that far down no error may
    // build up.
    EXPECT_NEAR(Distance(builder.GetSquareByIndex(21 * 40) - first, {0, -0.84868f * 80}), 0, 1e-3f);
}

TEST(BoardViews, AShotFindsTheFreeCellNearestToItsPoint) {
    const LevelScene level("r r r r r r r r r r r");
    const CreateBall& builder = *CreateBall::Instance;
    const Point hit = builder.GetSquareByIndex(13) + Point{0.1f, 0.2f};
    EXPECT_EQ(builder.GetMeshIndexByPos(hit), 13);
    // This point is nearer to the cell at the upper right, about 0.31 away against 0.67, but a
    // ball lies there, so the free cell 13 wins.
    EXPECT_EQ(builder.GetMeshIndexByPos(builder.GetSquareByIndex(13) + Point{0.3f, 0.6f}), 13) << "above lies a ball";
    // Cell 24 is in row 2 and touches no ball, so a cell needs no neighbour to be found.
    EXPECT_EQ(builder.GetMeshIndexByPos(builder.GetSquareByIndex(24) + Point{0, 0.1f}), 24);
    EXPECT_EQ(ConvertCoord::OffsetToMeshPoint(builder.GetMeshIndexByPos({-20, 0.5f})).col, 0) << "beside the board";
}

// A flower whose arm of stones is long enough to reach a side wall when it lies level.
LevelConf FlowerWithArm() {
    LevelConf level = ReadLevel("", "rr", {}, GameType::RotateMap);
    // Each index is 11 more than the last, which is one step to the lower right. The six stones
    // thus form a straight arm that ends beside cell 68.
    for (const int cell : {2, 13, 24, 35, 46, 57}) level.ChessList.push_back({cell, {11}});
    level.ChessList.push_back({68, {28}});
    return level;
}

TEST(BoardViews, AShotFindsItsCellOnATurnedFlower) {
    const LevelScene level(*LevelConfMgr::LoadFile(37));
    level.UntilReady();
    const CreateBall& builder = *CreateBall::Instance;
    // The angle is no multiple of 60, so the turned cells don't coincide with those of an upright
    // grid and the rotation has to be undone.
    builder.GetBallParent()->SetRotation(100);
    const Hex middle = ConvertCoord::QoffsetToHex(FlowerLayout::MiddleOf(0));
    middle.ForeachRing(6, [&](const Hex& hex) {
        const int cell = hex.GetHexToOffset();
        EXPECT_EQ(builder.GetMeshIndexByPos(builder.GetSquareByIndex(cell) + Point{0.1f, 0.05f}), cell);
        return false;
    });
    // Beyond the flower there is no cell, whereas an upright board gives the nearest column.
    EXPECT_EQ(builder.GetMeshIndexByPos({20, 0}), -1);
}

TEST(BoardViews, ABallThatTurnsIntoAWallGoesBlueAndBursts) {
    const LevelScene level(FlowerWithArm());
    level.UntilReady();
    const Hex middle = ConvertCoord::QoffsetToHex(FlowerLayout::MiddleOf(0));
    // Direction 2 is the upper left, so six steps from the middle reach the outer end of the arm
    // and five the stone before it.
    const Ref<BallCtrl> tip = level.At(middle.Neighbor(2, 6).GetHexToOffset());
    const Ref<BallCtrl> next = level.At(middle.Neighbor(2, 5).GetHexToOffset());
    ASSERT_TRUE(tip && next);
    static_cast<RotateMapGameMold&>(level.Board()).TurnTo(60);
    // The colour changes at once, while the burst takes time and holds the game back until it is
    // over.
    EXPECT_EQ(tip->node->Get<Sprite>()->fields.color.red, 0);
    EXPECT_FALSE(GameTypeMgr::Instance().StateIsPlayGame());
    level.Run(0.4);
    // A Ref turns false once its object is destroyed, so the tip is gone while its neighbour
    // remains.
    EXPECT_FALSE(tip);
    EXPECT_TRUE(next);
    EXPECT_TRUE(GameTypeMgr::Instance().StateIsPlayGame());
}

TEST(BoardViews, DyedBallsShowTheirNewColour) {
    const LevelScene level("r f g b", "rr", {{'f', {29}}}, GameType::CleanAll);
    level.UntilReady();
    for (const int cell : {0, 1}) {
        // The model changes first, because the view takes its new picture from the model's colour.
        level.Board().GetBallBaseByIndex(cell)->ChangeNormalColor(EColorType::Green);
        level.At(cell)->ChgBallColor();
    }
    EXPECT_EQ(Picture(level.At(0)), "board/ball-green");
    EXPECT_EQ(Picture(level.At(1)), "board/ball-fairy-green");
    EXPECT_FALSE(level.Board().HasBallColor(EColorType::Red));
}

TEST(BoardViews, FallingBallsHopOnTheTableAndBurst) {
    const LevelScene level("r r r r r r r r r r r");
    for (int index = 0; index < 11; index++) level.At(index)->AddRigidbody();
    const Ref<Node> drops = MainGame::Instance->DropBallTf();
    level.Run(0.4);
    // Falling views leave their cells for this node, so its child count tells how many are still
    // on their way.
    EXPECT_EQ(drops->ChildCount(), 11);
    for (const Ref<Node>& ball : drops->Children()) {
        EXPECT_LT(ball->WorldPosition().y, 0);
        EXPECT_LE(std::abs(ball->WorldPosition().x), 5);
    }
    level.Run(2);
    EXPECT_EQ(drops->ChildCount(), 0);
}

TEST(BoardViews, NothingPassesBetweenTwoBalls) {
    const LevelScene level("r r r r r r r r r r r");
    const CreateBall& builder = *CreateBall::Instance;
    for (int index = 0; index < 10; index++) {
        // The midpoint between two neighbours is where a gap would show. The ray starts 3 below it
        // and runs upwards for 6, so it must meet a ball on the way.
        const Point gap = (builder.GetSquareByIndex(index) + builder.GetSquareByIndex(index + 1)) / 2;
        std::array<Hit, 1> hits;
        EXPECT_EQ(CastRay(gap + Point{0, -3}, {0, 1}, 6, MaskOf(CollisionLayer::Ball), hits), 1u) << index;
    }
}

TEST(BoardViews, BallsMayStillFallWhileTheNextLevelIsPrepared) {
    const LevelScene level("r r r r");
    for (int index = 0; index < 4; index++) level.At(index)->AddRigidbody();
    level.Run(0.4);
    const LevelConf next = ReadLevel("b");
    // This replaces the board's model while four views are still falling. They must finish and
    // vanish without the model they came from.
    GameTypeMgr::Instance().SetGameType(next);
    level.Run(1);
    EXPECT_EQ(MainGame::Instance->DropBallTf()->ChildCount(), 0);
}

TEST(BoardViews, AHitBreaksTheIceFirst) {
    const LevelScene level("r i", "r", {{'i', {1, 1001}}});
    const Ref<BallCtrl> iced = level.At(1);
    EXPECT_TRUE(iced->HasElement());
    // The model is hit before its view, and both report the element that broke, here 1001, instead
    // of the ball's end.
    EXPECT_EQ(level.Board().GetBallBaseByIndex(1)->OnEliminateBall(), 1001);
    EXPECT_EQ(iced->BallOnEliminate(SkillType::None), 1001);
    ASSERT_TRUE(iced);
    EXPECT_TRUE(iced->node->FirstChild()) << "the ice stays during its break effect";
    level.Run(0.3);
    EXPECT_FALSE(iced->node->FirstChild());
    EXPECT_EQ(iced->BallOnEliminate(SkillType::None), KeepsBall) << "the view stays while the model keeps the ball";
    // Only a model marked as wiped lets the view go. Without this line the next hit would again
    // return KeepsBall.
    level.Board().GetBallBaseByIndex(1)->SetBallWipe();
    EXPECT_EQ(iced->BallOnEliminate(SkillType::None), Eliminated);
    EXPECT_FALSE(iced);
}

TEST(BoardViews, APetFliesToTheGoalHoweverItsBallGoes) {
    const LevelScene level("R O B");
    level.UntilReady();
    int saved = 0;
    MainGame::Instance->OnGoalItem.Add([&] { saved++; });
    // Three ways for a ball to go: burst without a skill, fall, and burst by a skill. Each must
    // send its pet off exactly once.
    level.At(0)->PlayDestoryEffect(SkillType::None);
    level.At(1)->AddRigidbody();
    level.At(2)->PlayDestoryEffect(SkillType::RemoveColor);
    level.Run(0.5);
    // After half a second the pets are still in flight, and the goal counts arrivals, not
    // departures.
    EXPECT_EQ(saved, 0);
    level.Run(2);
    EXPECT_EQ(saved, 3);
    EXPECT_FALSE(level.At(0));
}

TEST(BoardViews, TheBoardScrollsIntoPositionAndRunsEveryCallback) {
    const LevelScene level("r");
    level.UntilReady();
    CreateBall& builder = *CreateBall::Instance;
    int callbacks = 0;
    builder.MoveMeshes([&] { callbacks++; });
    EXPECT_EQ(callbacks, 1) << "it is there already";
    const Ref<Node> board = builder.node->Parent();
    // Moves the board out of its place by hand, so that the next call has a way to slide.
    board->SetWorldPosition(builder.CalculateMeshPos(3));
    builder.MoveMeshes([&] { callbacks++; });
    level.Run(0.1);
    // A second call during the slide must neither run its callback early nor push out the first
    // one. Both run at the end, which makes three with the immediate one above.
    builder.MoveMeshes([&] { callbacks++; });
    EXPECT_EQ(callbacks, 1);
    EXPECT_FALSE(GameTypeMgr::Instance().StateIsPlayGame());
    level.Run(0.5);
    EXPECT_EQ(callbacks, 3);
    // Compared exactly: the slide has to end on the target itself and not just close to it.
    EXPECT_EQ(board->WorldPosition(), builder.CalculateMeshPos());
    EXPECT_TRUE(GameTypeMgr::Instance().StateIsPlayGame());
}

TEST(BoardViews, ALongSlideEndsAfterTwoSeconds) {
    const LevelScene level("r");
    level.UntilReady();
    CreateBall& builder = *CreateBall::Instance;
    const Ref<Node> board = builder.node->Parent();
    // Far enough away that a slide at the usual pace would last longer than the limit. It must
    // still be moving after 1.9 seconds and be in place by 2.1.
    board->SetWorldPosition(builder.CalculateMeshPos(43));
    builder.MoveMeshes();
    level.Run(1.9);
    EXPECT_TRUE(builder.IsMoving());
    level.Run(0.2);
    EXPECT_FALSE(builder.IsMoving());
    EXPECT_EQ(board->WorldPosition(), builder.CalculateMeshPos());
}

}  // namespace
