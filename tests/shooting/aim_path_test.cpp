// Where a shot goes, from the launcher or from anywhere, and where it sticks.
#include <gtest/gtest.h>

#include "board/grid/convert_coord.h"
#include "devtools/aim.h"
#include "support/play.h"

namespace {

Point Toward(float degrees) {  // counter-clockwise from the right
    return TransformDirection(TransformMatrix({}, degrees), {1, 0});
}

struct Side {
    const char *what, *board;
    int ball;
    float side;  // direction of the impact, in degrees
    int cell;
    float turned = 0;
};

TEST(AimPath, SticksToTheSideOfTheBallThatItHits) {
    const Side sides[] = {
        {"right", "\n . r", 12, 0, 13},
        {"still right", "\n . r", 12, -25, 13},
        {"below, left", "\n . r", 12, 232, 22},
        {"the first cell of all", "\n r", 11, 130, 0},
        {"a taken cell gives way to the side of the hit", "\n . r\n . r", 12, 250, 23},
        {"to the other one as well", "\n . r\n . r", 12, 230, 11},
        {"so does the edge of the board", "\n r", 11, 175, 0},
        {"beside the board there is nothing", "r", 0, 150, -1},
        {"a balloon's cell is free", "\n . r\n . @", 12, 240, 22},
        {"a turned board has turned cells", "\n . r", 12, 240, 11, 60},
    };
    for (const Side& side : sides) {
        SCOPED_TRACE(side.what);
        Play play(side.board);
        Aim aim(play.Board());
        aim.turned = side.turned;
        const Point out = Toward(side.side), middle = aim.CellMiddle(side.ball);
        const AimPath path = InitSetLinePath(aim, middle + out * 0.95f, -out);
        EXPECT_EQ(path.target, side.cell);
        if (side.cell < 0) continue;
        EXPECT_NEAR(Distance(path.touch, middle), ConvertCoord::Radius, 1e-3f);
    }
}

TEST(AimPath, BouncesOffWallsADegreeTowardsTheDiagonal) {
    Play play("r r r r r . r r r r r");
    Aim aim(play.Board());
    const Point launcher = {0, -4.3f};

    AimPath path = InitSetLinePath(aim, launcher, Toward(90));
    EXPECT_EQ(path.target, 5) << "the gap in the first row";
    EXPECT_EQ(path.count, 2u);

    for (const auto& [degrees, next] : {std::pair{55.f, 126.f}, {130.f, 49.f}, {35.f, 144.f}}) {
        SCOPED_TRACE(degrees);
        path = InitSetLinePath(aim, launcher, Toward(degrees));
        const Point wall = path.points[1], way = path.points[2] - wall;
        EXPECT_NEAR(std::abs(wall.x), 4.9f, 1e-4f);
        EXPECT_NEAR(wall.y, launcher.y + 4.9f * std::abs(std::tan(degrees * float(M_PI / 180))), 1e-3f);
        EXPECT_NEAR(std::atan2(way.y, way.x) * 180 / M_PI, next, 0.01);
    }

    aim.topThrowsBack = true;
    path = InitSetLinePath(aim, launcher, Toward(90));
    EXPECT_EQ(path.target, -1) << "out at the bottom";
    EXPECT_LT(path.points[path.count - 1].y, launcher.y);
}

TEST(AimPath, BalloonsHideTheRestOfTheLineAndTheLaserGoesThroughAll) {
    Play play(". . . . . r\n . . . . .\n . . . . . @");
    Aim aim(play.Board());
    AimPath path = InitSetLinePath(aim, {0, -4.3f}, Toward(90));
    EXPECT_EQ(path.target, 15);
    ASSERT_TRUE(path.balloon);
    EXPECT_EQ(path.balloon->place, 1u);
    EXPECT_NEAR(path.balloon->point.y, aim.CellMiddle(26).y - ConvertCoord::Radius, 1e-3f);

    aim.isLaser = true;
    path = InitSetLinePath(aim, {0, -4.3f}, Toward(90));
    EXPECT_EQ(path.target, -1);
    EXPECT_GT(path.points[1].y, aim.CellMiddle(0).y - 0.1f);
}

class EndlessWalls : public AimBoard {
    std::span<const AimHit> Cast(Point from, Point direction) override {
        _hit = {AimHit::Side, from + direction, {direction.x > 0 ? -1.f : 1.f, 0}};
        return {&_hit, 1};
    }
    Point CellMiddle(int) const override { return {}; }
    bool CanLand(int) const override { return false; }
    int IsTouchLinkBall(Point) const override { return -1; }
    AimHit _hit{};
};

TEST(AimPath, EndsAtThePointLimit) {
    EndlessWalls walls;
    const AimPath path = InitSetLinePath(walls, {}, Toward(40));
    EXPECT_EQ(path.count, AimPath::MostPoints);
    EXPECT_EQ(path.target, -1);
}

}  // namespace
