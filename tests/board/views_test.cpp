// The board as it is seen.
#include "board/views/create_ball.h"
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
    EXPECT_NEAR(first.x, -4.9f, 1e-4f);
    for (const int index : {0, 4, 12, 14}) {
        const Point ball = level.At(index)->node->WorldPosition(), cell = builder.GetSquareByIndex(index);
        EXPECT_NEAR(Distance(ball, cell), 0, 1e-4f) << index;
    }
    EXPECT_NEAR(Distance(builder.GetSquareByIndex(11) - first, {0.49f, -0.84868f}), 0, 1e-4f);
    EXPECT_NEAR(Distance(builder.GetSquareByIndex(21 * 40) - first, {0, -0.84868f * 80}), 0, 1e-3f);
}

TEST(BoardViews, AShotFindsTheFreeCellNearestToItsPoint) {
    const LevelScene level("r r r r r r r r r r r");
    const CreateBall& builder = *CreateBall::Instance;
    const Point hit = builder.GetSquareByIndex(13) + Point{0.1f, 0.2f};
    EXPECT_EQ(builder.GetMeshIndexByPos(hit), 13);
    EXPECT_EQ(builder.GetMeshIndexByPos(builder.GetSquareByIndex(13) + Point{0.3f, 0.6f}), 13) << "above lies a ball";
    EXPECT_EQ(builder.GetMeshIndexByPos(builder.GetSquareByIndex(24) + Point{0, 0.1f}), 24);
    EXPECT_EQ(ConvertCoord::OffsetToMeshPoint(builder.GetMeshIndexByPos({-20, 0.5f})).col, 0) << "beside the board";
}

}  // namespace
