// The way that a shot would take: straight on, thrown back by the walls, until it sticks to something. World units.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/base/geometry.h"

struct AimHit {
    enum What : uint8_t { Side, Top, Bottom, Bar, Ball, Balloon } what;  // Bar: a rebound ball
    Point point, normal;                                                 // normal: of what throws back
    int cell = -1;                                                       // of a ball
    Point middle;                                                        // of a ball
};

// Where the path is looked for.
class AimBoard {
public:
    virtual ~AimBoard() = default;
    // What lies in this direction, the nearest first, as far as something ends the way. Without the wall where it
    // begins and what a shot passes through. Valid until the next call.
    virtual std::span<const AimHit> Cast(Point from, Point direction) = 0;
    virtual Point CellMiddle(int cell) const = 0;
    virtual bool CanLand(int cell) const = 0;
    virtual int CellBesideBar(
        Point point) const = 0;  // where a shot that hits the bar there sticks; -1: it is thrown back

    bool topThrowsBack = false;  // a rotating board has no first row to stick to
    float turned = 0;            // degrees by which it is turned
    bool isLaser = false;        // it goes through balls, up to the first wall, and has no target
};

struct AimPath {
    static constexpr size_t MostPoints = 100;  // the way ends there

    std::array<Point, MostPoints> points;  // from the launcher on
    size_t count = 0;
    int bounces = 0;
    int target = -1;  // the cell where it sticks; -1: none
    // What it hits there, and from where it came. A rotating board turns by that.
    Point touch, touchDirection;
    struct Balloon {
        size_t place;  // among the points
        Point point;
    };
    std::optional<Balloon> balloon;  // the first one on the way: what lies beyond isn't shown

    void Add(Point point);  // points close to each other become one
    bool IsFull() const { return count == MostPoints; }
};

AimPath InitSetLinePath(AimBoard& board, Point from, Point direction);

// The cells of the on-screen balls that the laser strikes within `reach`, in the level's scene.
void StartWipeLineSkill(Point from, Point direction, float reach, std::vector<int>& cells);

// The offsets of three parallel lines that together are as wide as a ball: its middle and its two sides.
std::array<Point, 3> BallWideLines(Point direction);

inline float SquaredDistance(Point a, Point b) {
    return (b.x - a.x) * (b.x - a.x) + (b.y - a.y) * (b.y - a.y);
}
