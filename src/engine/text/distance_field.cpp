#include "engine/text/distance_field.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Far = 1e12f, Infinite = 1e20f;

// Exact squared distances along one row or column: the lower envelope of parabolas (Felzenszwalb, Huttenlocher).
class LineTransform {
public:
    explicit LineTransform(int longest)
        : _line(size_t(longest)), _tops(size_t(longest)), _starts(size_t(longest) + 1) {}

    void Run(float* values, int count, int step) {
        for (int i = 0; i < count; i++) _line[size_t(i)] = values[i * step];
        size_t last = 0;  // the parabola that is lowest at the right end
        _tops[0] = 0;
        _starts[0] = -Infinite;
        for (int i = 1; i < count; i++) {
            while (Crossing(_tops[last], i) <= _starts[last]) last--;
            const float start = Crossing(_tops[last], i);
            last++;
            _tops[last] = i;
            _starts[last] = start;
        }
        _starts[last + 1] = Infinite;
        size_t current = 0;
        for (int i = 0; i < count; i++) {
            while (_starts[current + 1] < float(i)) current++;
            const int away = i - _tops[current];
            values[i * step] = _line[size_t(_tops[current])] + float(away * away);
        }
    }

private:
    float Crossing(int a, int b) const {
        return (_line[size_t(b)] - _line[size_t(a)] + float(b * b - a * a)) / float(2 * (b - a));
    }
    std::vector<float> _line;
    std::vector<int> _tops;
    std::vector<float> _starts;
};

void Transform(std::vector<float>& squares, int width, int height) {
    LineTransform line(std::max(width, height));
    for (int x = 0; x < width; x++) line.Run(&squares[size_t(x)], height, width);
    for (int y = 0; y < height; y++) line.Run(&squares[size_t(y * width)], width, 1);
}

}  // namespace

GreyBitmap MakeDistanceField(const GreyBitmap& glyph, float spread) {
    std::vector<float> toInside(glyph.pixels.size()), toOutside(glyph.pixels.size());
    for (size_t i = 0; i < glyph.pixels.size(); i++) {
        const uint8_t pixel = glyph.pixels[i];
        const float away = 0.5f - float(pixel) / 255;  // coverage approximates the distance to the edge
        toInside[i] = pixel == 0 ? Far : away > 0 ? away * away : 0;
        toOutside[i] = pixel == 255 ? Far : away < 0 ? away * away : 0;
    }
    Transform(toInside, glyph.width, glyph.height);
    Transform(toOutside, glyph.width, glyph.height);

    GreyBitmap field = {glyph.width / 2, glyph.height / 2, {}};
    for (int y = 0; y < field.height; y++) {
        for (int x = 0; x < field.width; x++) {
            float sum = 0;  // of four pixels
            for (int i = 0; i < 4; i++) {
                const size_t from = size_t((2 * y + i / 2) * glyph.width + 2 * x + i % 2);
                sum += std::sqrt(toOutside[from]) - std::sqrt(toInside[from]);
            }
            const float distance = sum / 4 / 2;  // in pixels of the field
            field.pixels.push_back(uint8_t(std::clamp(127.5f + 127.5f * distance / spread, 0.f, 255.f)));
        }
    }
    return field;
}
