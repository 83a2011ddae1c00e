// The dots of an aim line. One lies on each wall that throws it back; far away they are smaller.
#pragma once
#include <span>
#include <vector>

#include "engine/graphics/drawable.h"
#include "engine/graphics/picture.h"

class AimDots final : public Drawable {
public:
    static constexpr float FirstDot = 84;  // from the beginning, canvas units
    // In the world. What shows at `free` needs its place.
    void SetPath(std::span<const Point> points, const Picture& dot, std::optional<Point> free = {});
    void Draw(DrawList& list, const Matrix& toScreen) override;
    void Prepare() override { _dot.Prepare(); }

private:
    void DrawPart(DrawList& list, const Matrix& toScreen, size_t part, float begin, float from, float to, float step);

    std::vector<Point> _points;  // around the pivot
    std::optional<Point> _free;
    float _length = 0;
    Picture _dot;
};
