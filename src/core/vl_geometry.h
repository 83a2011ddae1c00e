// Curves for things that fly.
#pragma once
#include <array>

#include "engine/base/geometry.h"

namespace VLGeometry {

Point Bezier2(Point start, Point control, Point end, float t);
Point Bezier3(Point start, Point control1, Point control2, Point end, float t);
// The points at 0.2, 0.4, 0.6, 0.8 and 1, without the start.
std::array<Point, 5> Bezier2Path(Point start, Point control, Point end);
std::array<Point, 5> Bezier2Path(Point start, Point end);
// Half the distance beside the middle of the way: below it, when the way is level.
Point ReturnControllPos(Point start, Point end);

}  // namespace VLGeometry
