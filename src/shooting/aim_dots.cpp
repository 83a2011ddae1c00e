/*
 * Lays dots along a path of several segments so that they meet the bounce points. SetPath converts
 * the world points to local ones and sums their length, which Draw needs to shrink the dots evenly
 * over the whole line. Draw chooses the start, end and spacing for each segment, and DrawPart
 * places the dots.
 */
#include "shooting/aim_dots.h"

#include <algorithm>

#include "engine/scene/registered.h"

namespace {

const Registered<AimDots> AimDotsClass("AimDots");

constexpr float Step = 44, EndGap = 20, FreeRadius = 62;
constexpr float NearSize = 36, FarSize = 27;

}  // namespace

void AimDots::SetPath(std::span<const Point> points, const Picture& dot, std::optional<Point> free) {
    _dot = dot;
    _free = free ? node->FromWorld(*free) : std::nullopt;
    _points.clear();
    _length = 0;
    for (const Point& point : points) {
        _points.push_back(node->FromWorld(point).value_or(Point()));
        if (_points.size() > 1) _length += Distance(_points.end()[-2], _points.back());
    }
}

void AimDots::Draw(DrawList& list, const Matrix& toScreen) {
    if (!_dot || _points.size() < 2) return;
    float begin = 0;  // start of the segment, as a distance along the line
    for (size_t part = 1; part < _points.size(); part++) {
        const float length = Distance(_points[part - 1], _points[part]);
        const bool isFirst = part == 1, isLast = part + 1 == _points.size();
        float from = 0, to = length, step = Step;
        // Counts back from the bounce in whole steps, so the spacing ends exactly there. For a
        // length of 200, floor(116 / 44) is 2 and the first dot lies at 200 - 88 = 112, never
        // nearer than FirstDot.
        if (isFirst) from = isLast ? FirstDot : length - Step * std::floor((length - FirstDot) / Step);
        if (isLast) {
            to -= EndGap;
        } else if (!isFirst) {
            // Stretches the step to fit a whole number of gaps: a length of 100 gets 2 gaps of 50.
            step = length / std::max(1.f, std::round(length / Step));
        }
        // The dot at a bounce belongs to the next segment.
        DrawPart(list, toScreen, part, begin, from, isLast ? to : to - step / 2, step);
        begin += length;
    }
}

void AimDots::DrawPart(DrawList& list, const Matrix& toScreen, size_t part, float begin, float from, float to,
                       float step) {
    const Point start = _points[part - 1], way = _points[part] - start;
    const float length = Length(way);
    for (float at = from; at <= to; at += step) {
        // Falls linearly over the whole path, from 36 at its start through 31.5 halfway to 27 at
        // its end.
        const float size = NearSize + (FarSize - NearSize) * (begin + at) / _length;
        const Point middle = start + way * (at / length);
        if (_free && Distance(middle, *_free) < FreeRadius) continue;
        list.AddPicture(toScreen, _dot.Use(), {middle.x - size / 2, middle.y - size / 2, size, size}, {});
    }
}
