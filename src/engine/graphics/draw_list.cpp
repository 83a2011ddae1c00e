#include "engine/graphics/draw_list.h"

#include <algorithm>
#include <array>
#include <cassert>
#include <cmath>

namespace {

constexpr float SoftEdge = 0.6f;  // half the antialiased edge of a glyph, in pixels
constexpr float NoShine = 9;      // far away from any picture
constexpr int MaxCorners = 64;    // of a quad clipped by many edges

uint32_t Pack(const Color& c, bool additive = false) {
    auto byte = [](float value) { return uint32_t(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); };
    return byte(c.red * c.alpha) | byte(c.green * c.alpha) << 8 | byte(c.blue * c.alpha) << 16 |
           (additive ? 0 : byte(c.alpha)) << 24;
}

uint32_t Faded(uint32_t color, float alpha) {
    uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        result |= uint32_t(float(color >> shift & 255) * alpha + 0.5f) << shift;
    }
    return result;
}

std::array<Point, 4> Corners(const Box& b) {
    return {{{b.x, b.y}, {b.Right(), b.y}, {b.Right(), b.Top()}, {b.x, b.Top()}}};
}

Vertex Between(const Vertex& a, const Vertex& b, float part) {
    auto mix = [part](float from, float to) { return from + (to - from) * part; };
    return {mix(a.x, b.x),
            mix(a.y, b.y),
            mix(a.u, b.u),
            mix(a.v, b.v),
            part < 0.5f ? a.color : b.color,
            mix(a.first, b.first),
            mix(a.second, b.second),
            mix(a.third, b.third)};
}

// Sets the positions and UVs of a quad with few multiplications.
void PlaceBox(const Matrix& m, const Box& box, const Region& region, Vertex (&corners)[4]) {
    const Point start = Transform(m, {box.x, box.y});
    const Point across = {m.xx * box.width, m.yx * box.width}, up = {m.xy * box.height, m.yy * box.height};
    const Point positions[] = {start, start + across, start + across + up, start + up};
    const float u[] = {region.left, region.right, region.right, region.left};
    const float v[] = {region.bottom, region.bottom, region.top, region.top};
    for (int i = 0; i < 4; i++) {
        corners[i].x = positions[i].x;
        corners[i].y = positions[i].y;
        corners[i].u = u[i];
        corners[i].v = v[i];
    }
}

// The shine band spans the `whole` picture, even if it is drawn in parts. Returns whether Program::Effect is needed.
bool ApplyPaint(const Paint& paint, const Box& whole, const Box& part, Vertex (&corners)[4]) {
    const uint32_t color = Pack(paint.color, paint.additive);
    for (Vertex& corner : corners) corner.color = color;
    if (paint.grey <= 0 && !paint.shine) return false;
    const std::array<Point, 4> positions = Corners(part);
    for (int i = 0; i < 4; i++) {
        const float along = (positions[i].x - whole.x + whole.Top() - positions[i].y) / (whole.width + whole.height);
        corners[i].first = paint.grey;
        corners[i].second = paint.shine ? along - *paint.shine : NoShine;
        corners[i].third = paint.shineStrength;
    }
    return true;
}

}  // namespace

void DrawList::Begin(Size screen) {
    _screen = screen;
    _vertices.clear();
    _commands.clear();
    _holes.clear();
    _edges.clear();
    _clips.clear();
    _groups.clear();
    _itemCount = 0;
}

void DrawList::PushClip(const Matrix& matrix, const Box& box, bool outside) {
    PushClip(matrix, Corners(box), outside);
}

void DrawList::PushClip(const Matrix& matrix, std::span<const Point> corners, bool outside) {
    const size_t first = _edges.size();
    float area = 0;
    for (size_t i = 0; i < corners.size(); i++) {
        const Point from = Transform(matrix, corners[i]);
        const Point to = Transform(matrix, corners[(i + 1) % corners.size()]);
        _edges.push_back({from.y - to.y, to.x - from.x, Cross(from, to)});
        area += _edges.back().c;
    }
    if (area < 0) {  // a mirrored transform reverses the winding
        for (size_t i = first; i < _edges.size(); i++) _edges[i] = {-_edges[i].a, -_edges[i].b, -_edges[i].c};
    }
    if (std::abs(area) < 1e-3f) _edges.push_back({0, 0, -1});  // degenerate: nothing is inside
    _clips.push_back({first, _edges.size() - first, outside});
}

void DrawList::PopClip() {
    _edges.resize(_clips.back().first);
    _clips.pop_back();
}

void DrawList::BeginGroup() {
    _groups.push_back({_commands.size(), _vertices.size(), _itemCount});
    _commands.push_back({Command::BeginGroup, Program::Picture, -1, 0, 0, {}});
}

void DrawList::EndGroup(float alpha) {
    const Group group = _groups.back();
    _groups.pop_back();
    const auto begin = _commands.begin() + std::ptrdiff_t(group.command);
    if (_itemCount - group.itemCount <= 1) {
        for (size_t i = group.vertex; i < _vertices.size(); i++) _vertices[i].color = Faded(_vertices[i].color, alpha);
        const auto next = _commands.erase(begin);
        if (next == _commands.begin() || next == _commands.end()) return;
        Command& before = next[-1];
        if (before.kind != Command::Draw || before.program != next->program || before.texture != next->texture) return;
        before.count += next->count;
        _commands.erase(next);
        return;
    }
    float left = _screen.width, right = 0, bottom = _screen.height, top = 0;
    for (size_t i = group.vertex; i < _vertices.size(); i++) {
        const Vertex& v = _vertices[i];
        left = std::min(left, v.x), right = std::max(right, v.x);
        bottom = std::min(bottom, v.y), top = std::max(top, v.y);
    }
    left = std::max(0.f, std::floor(left)), right = std::min(_screen.width, std::ceil(right));
    bottom = std::max(0.f, std::floor(bottom)), top = std::min(_screen.height, std::ceil(top));
    const Box area = {left, bottom, std::max(0.f, right - left), std::max(0.f, top - bottom)};
    begin->area = area;
    const Region region = {-1, left / _screen.width, top / _screen.height, right / _screen.width,
                           bottom / _screen.height};
    Vertex corners[4] = {};
    PlaceBox({}, area, region, corners);
    for (Vertex& corner : corners) corner.color = Pack({1, 1, 1, alpha});
    const size_t first = _vertices.size() / 4;
    _vertices.insert(_vertices.end(), corners, corners + 4);
    _commands.push_back({Command::EndGroup, Program::Picture, -1, first, 1, area});
}

void DrawList::AddPicture(const Matrix& matrix, const Region& picture, const Box& to, const Paint& paint) {
    if (picture.texture < 0) return;
    Vertex corners[4] = {};
    PlaceBox(matrix, to, picture, corners);
    const bool effect = ApplyPaint(paint, to, to, corners);
    _itemCount++;
    AddQuad({effect ? Program::Effect : Program::Picture, picture.texture}, corners);
}

void DrawList::AddSliced(const Matrix& matrix, const Region& picture, const Slices& slices, float scale, const Box& to,
                         const Paint& paint) {
    if (picture.texture < 0) return;
    const auto& [size, left, bottom, right, top] = slices;
    const float across = left + right > 0 ? to.width / (left + right) : to.width / size.width;
    const float down = top + bottom > 0 ? to.height / (top + bottom) : to.height / size.height;
    const bool corners = left + right > 0 && top + bottom > 0;  // else they grow with the box
    const float k = corners ? std::min({scale, across, down}) : std::min(across, down);
    const float unitU = (picture.right - picture.left) / size.width,
                unitV = (picture.bottom - picture.top) / size.height;
    const float x[] = {to.x, to.x + left * k, to.Right() - right * k, to.Right()};
    const float y[] = {to.y, to.y + bottom * k, to.Top() - top * k, to.Top()};
    const float u[] = {picture.left, picture.left + left * unitU, picture.right - right * unitU, picture.right};
    const float v[] = {picture.bottom, picture.bottom - bottom * unitV, picture.top + top * unitV, picture.top};
    _itemCount++;
    for (int row = 0; row < 3; row++) {
        for (int column = 0; column < 3; column++) {
            const Box part = {x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            const Region region = {picture.texture, u[column], v[row + 1], u[column + 1], v[row]};
            if (part.width <= 0 || part.height <= 0 || region.left >= region.right || region.top >= region.bottom)
                continue;
            Vertex quad[4] = {};
            PlaceBox(matrix, part, region, quad);
            const bool effect = ApplyPaint(paint, to, part, quad);
            AddQuad({effect ? Program::Effect : Program::Picture, picture.texture}, quad);
        }
    }
}

void DrawList::AddText(const Matrix& matrix, std::span<const GlyphQuad> glyphs, const Color& color) {
    AddGlyphs(matrix, glyphs, color, nullptr);
}

void DrawList::AddTextRing(const Matrix& matrix, std::span<const GlyphQuad> glyphs, const Color& color,
                           const Ring& ring) {
    AddGlyphs(matrix, glyphs, color, &ring);
}

void DrawList::AddGlyphs(const Matrix& matrix, std::span<const GlyphQuad> glyphs, const Color& color,
                         const Ring* ring) {
    const float scale = ScaleOf(matrix), width = ring ? ring->width : 0, drop = ring ? ring->drop : 0;
    if (scale < 1e-4f) return;
    const uint32_t packed = Pack(color);
    const float soft = SoftEdge / scale;
    _itemCount++;
    for (const GlyphQuad& glyph : glyphs) {
        if (glyph.field.texture < 0) continue;
        const auto& [texture, left, top, right, bottom] = glyph.field;
        const float grow = width + glyph.boldness;
        // Draw only the visible part of the field, to save fill rate
        const float inset = std::max(0.f, glyph.spread - grow - soft), below = std::max(0.f, inset - drop);
        const float u = (right - left) / glyph.box.width, v = (bottom - top) / glyph.box.height;
        const Box& all = glyph.box;
        const Box box = {all.x + inset, all.y + below, all.width - 2 * inset, all.height - inset - below};
        const Region field = {texture, left + inset * u, top + inset * v, right - inset * u, bottom - below * v};
        Vertex corners[4] = {};
        PlaceBox(matrix, box, field, corners);
        for (Vertex& corner : corners) {  // coverage = first * field + second
            corner.color = packed;
            corner.first = glyph.spread / soft;
            corner.second = 0.5f + (grow - glyph.spread) / (2 * soft);
            corner.third = drop * v;
        }
        AddQuad({ring ? Program::Ring : Program::Letters, texture}, corners);
    }
}

void DrawList::AddHoles(const Matrix& matrix, const Box& to, const Color& color, std::span<const Circle> holes) {
    const int place = int(_holes.size() / MaxHoles);
    assert(holes.size() <= MaxHoles);
    for (size_t i = 0; i < MaxHoles; i++) {
        _holes.push_back(i < holes.size()
                             ? Circle{Transform(matrix, holes[i].middle), holes[i].radius * ScaleOf(matrix)}
                             : Circle{{0, 0}, -1});
    }
    Vertex corners[4] = {};
    PlaceBox(matrix, to, {}, corners);
    for (Vertex& corner : corners) {
        corner.u = corner.x;
        corner.v = corner.y;
        corner.color = Pack(color);
    }
    _itemCount++;
    AddQuad({Program::Holes, place}, corners);
}

void DrawList::AddQuad(const Brush& brush, const Vertex (&corners)[4]) {
    const auto [minX, maxX] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [minY, maxY] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    if (!(maxX > 0 && maxY > 0 && minX < _screen.width && minY < _screen.height)) return;
    if (_clips.empty()) {
        Append(brush, corners, 4);
    } else {
        Cut(0, brush, corners, 4);
    }
}

void DrawList::Cut(size_t index, const Brush& brush, const Vertex* corners, int count) {
    if (index == _clips.size()) return Append(brush, corners, count);
    const Clip clip = _clips[index];
    Vertex kept[2][MaxCorners], outside[MaxCorners];
    for (size_t e = clip.first; e < clip.first + clip.count; e++) {
        const Edge edge = _edges[e];
        auto depth = [&](const Vertex& v) { return v.x * edge.a + v.y * edge.b + edge.c; };
        bool cuts = false;
        for (int i = 0; i < count; i++) cuts |= depth(corners[i]) < 0;
        if (!cuts || count + 1 > MaxCorners) continue;
        Vertex* const inside = corners == kept[0] ? kept[1] : kept[0];
        int in = 0, out = 0;
        float from = depth(corners[count - 1]);
        for (int i = 0; i < count; i++) {
            const Vertex &last = corners[i ? i - 1 : count - 1], &next = corners[i];
            const float to = depth(next);
            if ((from >= 0) != (to >= 0)) inside[in++] = outside[out++] = Between(last, next, from / (from - to));
            (to >= 0 ? inside[in++] : outside[out++]) = next;
            from = to;
        }
        if (clip.outside && out > 2) Cut(index + 1, brush, outside, out);
        if (in < 3) return;
        corners = inside;
        count = in;
    }
    if (!clip.outside) Cut(index + 1, brush, corners, count);
}

void DrawList::Append(const Brush& brush, const Vertex* corners, int count) {
    if (_commands.empty() || _commands.back().kind != Command::Draw || _commands.back().program != brush.program ||
        _commands.back().texture != brush.texture) {
        _commands.push_back({Command::Draw, brush.program, brush.texture, _vertices.size() / 4, 0, {}});
    }
    if (count == 4) {
        _vertices.insert(_vertices.end(), corners, corners + 4);
        _commands.back().count++;
        return;
    }
    for (int i = 1; i + 1 < count; i += 2) {  // a fan of quads; the last one may be a triangle
        const Vertex quad[] = {corners[0], corners[i], corners[i + 1], corners[std::min(i + 2, count - 1)]};
        _vertices.insert(_vertices.end(), quad, quad + 4);
        _commands.back().count++;
    }
}
