// Draws the dotted aim line. A dot lies on each bounce point, and dots shrink with distance.
#pragma once
#include <span>
#include <vector>

#include "engine/graphics/drawable.h"
#include "engine/graphics/picture.h"

class AimDots final : public Drawable {
public:
    static constexpr float FirstDot = 84;  // distance from the start, in canvas units
    // World positions. No dots are drawn around `free`, which leaves space for the target marker.
    void SetPath(std::span<const Point> points, const Picture& dot, std::optional<Point> free = {});
    void Draw(DrawList& list, const Matrix& toScreen) override;
    void Prepare() override { _dot.Prepare(); }

private:
    void DrawPart(DrawList& list, const Matrix& toScreen, size_t part, float begin, float from, float to, float step);

    std::vector<Point> _points;  // local positions
    std::optional<Point> _free;
    float _length = 0;
    Picture _dot;
};
