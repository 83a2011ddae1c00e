// Shot trajectory: ray casts with wall bounces until the ball sticks. In world units.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>

#include "engine/base/geometry.h"

struct AimHit {
    enum What : uint8_t { Side, Top, Bottom, Bar, Ball, Balloon } what;  // Bar: a rebound ball
    Point point, normal;                                                 // normal: of a wall or bar
    int cell = -1;                                                       // of a ball
    Point middle;                                                        // of a ball
};

// The board as the path tracer sees it, with or without a scene.
class AimBoard {
public:
    virtual ~AimBoard() = default;
    // Returns the ray's hits, nearest first, at least up to the first that blocks it. Skips the wall it starts on and
    // balls that a shot passes through. Valid until the next call.
    virtual std::span<const AimHit> Cast(Point from, Point direction) = 0;
    virtual Point CellMiddle(int cell) const = 0;
    virtual bool CanLand(int cell) const = 0;
    // The cell where a shot that hits a bar at this point sticks; -1 if it bounces.
    virtual int IsTouchLinkBall(Point point) const = 0;

    bool topThrowsBack = false;  // a rotating board has no first row to stick to
    float turned = 0;            // the board's rotation in degrees
    bool isLaser = false;        // passes through balls, ends at the first wall, has no target
};

struct AimPath {
    static constexpr size_t MostPoints = 100;  // longer paths are cut off

    std::array<Point, MostPoints> points;  // starting at the launcher
    size_t count = 0;
    int bounces = 0;
    int target = -1;  // the cell where it sticks; -1: none
    // Point and direction of the impact, which determine how a rotating board turns.
    Point touch, touchDirection;
    struct Balloon {
        size_t place;  // index in `points`
        Point point;
    };
    std::optional<Balloon> balloon;  // the first one in the path; the line is hidden beyond it

    void AddLinePosition(Point point);  // merges a point that is close to the last one
    bool IsFull() const { return count == MostPoints; }
};

AimPath InitSetLinePath(AimBoard& board, Point from, Point direction);

// The offsets of three parallel lines that together are as wide as a ball: its middle and its two sides.
std::array<Point, 3> BallWideLines(Point direction);
