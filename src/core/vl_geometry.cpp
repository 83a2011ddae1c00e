#include "core/vl_geometry.h"

Point VLGeometry::Bezier2(Point start, Point control, Point end, float t) {
    const float s = 1 - t;
    return start * (s * s) + control * (2 * t * s) + end * (t * t);
}

Point VLGeometry::Bezier3(Point start, Point control1, Point control2, Point end, float t) {
    const float s = 1 - t;
    return start * (s * s * s) + control1 * (3 * t * s * s) + control2 * (3 * t * t * s) + end * (t * t * t);
}

std::array<Point, 5> VLGeometry::Bezier2Path(Point start, Point control, Point end) {
    std::array<Point, 5> path;
    for (size_t i = 0; i < path.size(); i++) path[i] = Bezier2(start, control, end, float(i + 1) / float(path.size()));
    return path;
}

std::array<Point, 5> VLGeometry::Bezier2Path(Point start, Point end) {
    return Bezier2Path(start, ReturnControllPos(start, end), end);
}

Point VLGeometry::ReturnControllPos(Point start, Point end) {
    const Point half = (end - start) / 2, beside{half.y, -half.x};
    return start + half + (start.x <= end.x ? beside : -beside);
}
