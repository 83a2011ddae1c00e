// Bezier curves for flight paths.
#pragma once
#include <array>

#include "engine/base/geometry.h"

namespace VLGeometry {

Point Bezier2(Point start, Point control, Point end, float t);
// The points at t = 0.2, 0.4, 0.6, 0.8 and 1.
std::array<Point, 5> Bezier2Path(Point start, Point control, Point end);
std::array<Point, 5> Bezier2Path(Point start, Point end);
// Default control point: the midpoint, offset sideways by half the distance (downwards for a horizontal path).
Point ReturnControllPos(Point start, Point end);

// Not called by the game
Point Bezier3(Point start, Point control1, Point control2, Point end, float t);

}  // namespace VLGeometry
