/*
 * Follows a shot segment by segment until it sticks, leaves the board or reaches a limit.
 * InitSetLinePath drives the loop. SetPathPos casts one ray, and either ends the path or replaces
 * the start and direction with those after the bounce. A hit on a ball goes through
 * CalculateBallPos to find the landing cell, while bars and the top give their cell directly or
 * throw the shot back.
 */
#include "shooting/aim_path.h"

#include <cmath>

#include "board/grid/convert_coord.h"

namespace {

constexpr int MostBounces = 1000;
constexpr float ClosePoints = 0.3f;  // squared
constexpr float BallGap = 0.35f;     // gap between the end of the line and the ball it hits

Point Turned(Point p, float degrees) {
    return TransformDirection(TransformMatrix({}, degrees), p);
}

// Each bounce turns the path one degree towards the nearest diagonal, so that it can't bounce for ever.
float GetNewAcrossDir(Point direction) {
    // A path at 30 degrees goes to 31 and one at 60 to 59, while 45 stays. Adding 360 keeps the
    // remainder positive: -30 gives 60 and so turns to -31. On an axis both diagonals are equally
    // near, and the angle's range decides.
    const float degrees = DegreesOf(direction);
    const float fromAxis = std::fmod(degrees + 360, 90.f);
    if (fromAxis == 45) return 0;
    if (fromAxis == 0) return degrees < 0 || degrees > 90 ? 1 : -1;
    return fromAxis < 45 ? 1 : -1;
}

Point Reflect(Point direction, Point normal) {
    // Mirrors the direction at the wall, which needs a normal of length 1.
    const Point back = direction - normal * (2 * Dot(direction, normal));
    return Turned(back, GetNewAcrossDir(back));
}

int CalculateTopBorderPos(const AimBoard& board, float x) {
    for (int column = 0; column < ConvertCoord::Columns(); column++) {
        // Takes the first cell of the top row whose right edge lies beyond x. To the right of them
        // all the result is -1, and the shot bounces.
        if (board.CellMiddle(column).x + ConvertCoord::Radius > x) return column;
    }
    return -1;
}

// The landing cell: the hit ball's neighbour on the side of the impact or, if that is blocked, the next closest.
int CalculateBallPos(const AimBoard& board, const AimHit& hit) {
    const Point side = Normalized(hit.point - hit.middle);
    const auto direction = [&](int i) { return Turned({1, 0}, float(60 * i) + board.turned); };
    int nearest = 0;
    for (int i = 5; i >= 0; i--) {
        const Point to = direction(i);
        // A sine below 0.5 means less than 30 degrees from the neighbour's direction, and the dot
        // product rules out the opposite one. On an unturned board an impact at 70 degrees picks
        // neighbour 1, at 60.
        if (std::abs(Cross(side, to)) < 0.5f && Dot(side, to) > 0) nearest = i;
    }
    const std::array<int, 6> cells = ConvertCoord::Neighbors(hit.cell);
    const int cell = cells[size_t(nearest)];
    if (cell >= 0 && board.CanLand(cell)) return cell;
    // Tells on which side of the chosen neighbour the impact lies. At 70 degrees it is past 60, so
    // neighbour 2 follows. Otherwise adding 5 modulo 6 steps one back.
    const bool isBeyond = Cross(side, direction(nearest)) < 0;
    return cells[size_t(nearest + (isBeyond ? 1 : 5)) % 6];
}

struct Tracing {
    AimBoard& board;
    AimPath path;

    void CalculateRotateFlower(Point touch) {
        path.touch = touch;
        path.touchDirection = touch - path.points[path.count - 1];
    }

    void Stick(int cell, Point touch, Point end) {
        path.target = cell;
        // Must run before the end is added, as it measures from the last point so far.
        CalculateRotateFlower(touch);
        path.AddLinePosition(end);
    }

    void HitBall(const AimHit& hit) {
        const int cell = CalculateBallPos(board, hit);
        if (cell < 0) return;
        const Point way = hit.point - path.points[path.count - 1];
        Stick(cell, hit.point, hit.point - Normalized(way) * BallGap);
    }

    // Traces one straight segment. Returns false if the path ends with it.
    bool SetPathPos(Point& from, Point& direction) {
        path.AddLinePosition(from);
        for (const AimHit& hit : board.Cast(from, direction)) {
            if (hit.what == AimHit::Balloon) {
                // The count is the index that the next point will get, so the balloon lies on the
                // segment leading to it.
                if (!path.balloon) path.balloon = {path.count, hit.point};
                continue;
            }
            if (hit.what == AimHit::Ball) {
                if (board.isLaser) continue;
                HitBall(hit);
                return false;
            }
            if (hit.what == AimHit::Bottom || board.isLaser) {
                path.AddLinePosition(hit.point);
                return false;
            }
            // Stays -1 for a side wall, which always bounces the shot.
            int cell = -1;
            if (hit.what == AimHit::Bar) cell = board.IsTouchLinkBall(hit.point);
            if (hit.what == AimHit::Top && !board.topThrowsBack) cell = CalculateTopBorderPos(board, hit.point.x);
            if (cell >= 0) {
                Stick(cell, hit.point, hit.point);
                return false;
            }
            from = hit.point;
            direction = Reflect(direction, hit.normal);
            return true;
        }
        return false;
    }
};

}  // namespace

void AimPath::AddLinePosition(Point point) {
    // The limit is a squared distance: points 0.5 apart give 0.25 and merge, 0.6 apart give 0.36
    // and don't. The second point is always added, so that a line has a direction. Later ones
    // merge to the middle, but the second itself isn't moved.
    if (count >= 2 && SquaredDistance(points[count - 1], point) < ClosePoints) {
        if (count > 2) points[count - 1] = (points[count - 1] + point) * 0.5f;
    } else if (!IsFull()) {
        points[count++] = point;
    }
}

AimPath InitSetLinePath(AimBoard& board, Point from, Point direction) {
    // The loop overwrites its own copies of the start and direction. Merged points don't raise the
    // count, so the limit on bounces is needed besides the one on points.
    Tracing tracing{board, {}};
    AimPath& path = tracing.path;
    while (tracing.SetPathPos(from, direction) && !path.IsFull() && path.bounces < MostBounces) path.bounces++;
    return path;
}

std::array<Point, 3> BallWideLines(Point direction) {
    // Turns the direction by 90 degrees and scales it to a ball's radius, so its own length
    // doesn't matter.
    const Point side = Normalized({-direction.y, direction.x}) * ConvertCoord::Radius;
    return {Point(), side, -side};
}
