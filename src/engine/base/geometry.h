// 2D maths: points, sizes, rectangles, colours and affine matrices. y points up, rotation is counter-clockwise.
#pragma once
#include <cmath>
#include <optional>
#include <string>
#include <string_view>

struct Point {
    float x = 0, y = 0;

    bool operator==(const Point&) const = default;
    Point operator+(Point p) const { return {x + p.x, y + p.y}; }
    Point operator-(Point p) const { return {x - p.x, y - p.y}; }
    Point operator-() const { return {-x, -y}; }
    Point operator*(float by) const { return {x * by, y * by}; }
    Point operator/(float by) const { return {x / by, y / by}; }
    Point& operator+=(Point p) { return *this = *this + p; }
    Point& operator-=(Point p) { return *this = *this - p; }
};

struct Size {
    float width = 0, height = 0;
    bool operator==(const Size&) const = default;
};

struct Box {  // x, y is the lower left corner
    float x = 0, y = 0, width = 0, height = 0;

    bool operator==(const Box&) const = default;
    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Point Middle() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Point p) const { return p.x >= x && p.x <= Right() && p.y >= y && p.y <= Top(); }
};

struct Color {  // straight alpha, each 0 to 1
    float red = 1, green = 1, blue = 1, alpha = 1;
    bool operator==(const Color&) const = default;
    Color operator*(const Color& c) const { return {red * c.red, green * c.green, blue * c.blue, alpha * c.alpha}; }
};
constexpr Color Rgb(unsigned hex, float alpha = 1) {  // Rgb(0x4b2142)
    return {float(hex >> 16 & 255) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255, alpha};
}
inline Color Mix(const Color& a, const Color& b, float part) {  // 0: a, 1: b
    return {a.red + (b.red - a.red) * part, a.green + (b.green - a.green) * part, a.blue + (b.blue - a.blue) * part,
            a.alpha + (b.alpha - a.alpha) * part};
}
// "#rrggbb" or "#rrggbbaa", with or without the #. Returns nullopt for anything else.
std::optional<Color> ParseColor(std::string_view text);

struct Matrix {  // x' = xx x + xy y + x0, y' = yx x + yy y + y0
    float xx = 1, yx = 0, xy = 0, yy = 1, x0 = 0, y0 = 0;
    bool operator==(const Matrix&) const = default;
};

inline Point Transform(const Matrix& m, Point p) {
    return {m.xx * p.x + m.xy * p.y + m.x0, m.yx * p.x + m.yy * p.y + m.y0};
}
inline Point TransformDirection(const Matrix& m, Point p) {
    return {m.xx * p.x + m.xy * p.y, m.yx * p.x + m.yy * p.y};
}
// `inner` is applied first.
inline Matrix Multiply(const Matrix& outer, const Matrix& inner) {
    return {outer.xx * inner.xx + outer.xy * inner.yx,
            outer.yx * inner.xx + outer.yy * inner.yx,
            outer.xx * inner.xy + outer.xy * inner.yy,
            outer.yx * inner.xy + outer.yy * inner.yy,
            outer.xx * inner.x0 + outer.xy * inner.y0 + outer.x0,
            outer.yx * inner.x0 + outer.yy * inner.y0 + outer.y0};
}
// Scales, then rotates, then translates.
inline Matrix TransformMatrix(Point at, float degrees = 0, Point scale = {1, 1}) {
    if (degrees == 0) return {scale.x, 0, 0, scale.y, at.x, at.y};
    const float angle = degrees * float(M_PI / 180), c = std::cos(angle), s = std::sin(angle);
    return {c * scale.x, s * scale.x, -s * scale.y, c * scale.y, at.x, at.y};
}
std::optional<Matrix> Invert(const Matrix& m);  // nullopt if it is singular, e.g. at scale 0

inline float Dot(Point a, Point b) {
    return a.x * b.x + a.y * b.y;
}
inline float Cross(Point a, Point b) {  // positive if b points to the left of a
    return a.x * b.y - a.y * b.x;
}
inline float Length(Point p) {
    return std::sqrt(Dot(p, p));
}
inline Point Normalized(Point p) {  // (0, 0) stays as it is
    const float length = Length(p);
    return length > 0 ? p / length : Point();
}
inline float Distance(Point a, Point b) {
    return Length(b - a);
}
inline float SquaredDistance(Point a, Point b) {
    return Dot(b - a, b - a);
}
inline float DegreesOf(Point direction) {  // counter-clockwise from the right, -180 to 180
    return std::atan2(direction.y, direction.x) * float(180 / M_PI);
}
inline Point ScalesOf(const Matrix& m) {  // along the matrix's x and y axis
    return {Length({m.xx, m.yx}), Length({m.xy, m.yy})};
}
inline float ScaleOf(const Matrix& m) {  // along its x axis
    return Length({m.xx, m.yx});
}
