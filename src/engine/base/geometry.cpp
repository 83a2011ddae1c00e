/*
 * Parses hex colours and inverts affine matrices, with nullopt where there is no result.
 */
#include "engine/base/geometry.h"

#include <charconv>

std::optional<Color> ParseColor(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    unsigned value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    // Every character must be a hex digit: "12345g" stops at the g and is refused.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    if (text.size() == 6) return Rgb(value);
    // "4b214280" gives the colour 0x4b2142 and alpha 128 / 255.
    if (text.size() == 8) return Rgb(value >> 8, float(value & 255) / 255);
    return {};
}

std::optional<Matrix> Invert(const Matrix& m) {
    const double determinant = double(m.xx) * m.yy - double(m.xy) * m.yx;
    // Written as a negation so that a NaN determinant is refused too.
    if (!(std::abs(determinant) > 1e-12)) return {};
    const Matrix linear = {float(m.yy / determinant),
                           float(-m.yx / determinant),
                           float(-m.xy / determinant),
                           float(m.xx / determinant),
                           0,
                           0};
    // The inverse must undo the translation first, so its offset is the old one, taken through the
    // inverted linear part and negated.
    const Point offset = TransformDirection(linear, {m.x0, m.y0});
    return Matrix{linear.xx, linear.yx, linear.xy, linear.yy, -offset.x, -offset.y};
}
