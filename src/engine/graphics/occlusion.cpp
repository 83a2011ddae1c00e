#include "engine/graphics/occlusion.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/graphics/picture_cache.h"

namespace {

constexpr float SmallestShare = 0.005f;  // of the screen; smaller quads cover nothing and are never split
constexpr size_t MaxCovers = 32;
constexpr float Slack = 0.02f;  // pixels; tolerance for rounding and the GPU's subpixel grid

float AreaOf(const Box& box) {
    return box.width * box.height;
}

Box Spanning(float x1, float y1, float x2, float y2) {
    return {std::min(x1, x2), std::min(y1, y2), std::abs(x2 - x1), std::abs(y2 - y1)};
}

Box Intersection(const Box& a, const Box& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.f, std::min(a.Right(), b.Right()) - x), std::max(0.f, std::min(a.Top(), b.Top()) - y)};
}

Box BoundsOf(const Vertex* quad) {
    const auto [left, right] = std::minmax({quad[0].x, quad[1].x, quad[2].x, quad[3].x});
    const auto [bottom, top] = std::minmax({quad[0].y, quad[1].y, quad[2].y, quad[3].y});
    return Spanning(left, bottom, right, top);
}

// An axis-aligned quad of one colour with an unrotated texture.
class AxisAlignedQuad {
public:
    static std::optional<AxisAlignedQuad> Of(const Vertex* quad) {
        const auto same = [](float a, float b) { return std::abs(a - b) < Slack; };
        const bool startsAcross = same(quad[0].y, quad[1].y);  // clipping may rotate the corner order
        const Vertex &origin = quad[0], &across = quad[startsAcross ? 1 : 3], &up = quad[startsAcross ? 3 : 1];
        const bool isRectangle =
            same(origin.y, across.y) && same(origin.x, up.x) && same(quad[2].x, across.x) && same(quad[2].y, up.y);
        const bool isUnturned = std::abs(origin.v - across.v) + std::abs(origin.u - up.u) <
                                1e-4f * (std::abs(origin.u - across.u) + std::abs(origin.v - up.v));
        const bool isPlain = std::all_of(quad, quad + 4, [&](const Vertex& v) { return v.color == origin.color; });
        return isRectangle && isUnturned && isPlain ? std::optional(AxisAlignedQuad(origin, across, up)) : std::nullopt;
    }

    Region Shown(int texture) const {
        const Box box = Spanning(_origin.u, _origin.v, _across.u, _up.v);
        return {texture, box.x, box.y, box.Right(), box.Top()};
    }
    Box OnScreen(const Region& part) const {
        const float x = (_across.x - _origin.x) / (_across.u - _origin.u),
                    y = (_up.y - _origin.y) / (_up.v - _origin.v);
        return Spanning(_origin.x + (part.left - _origin.u) * x, _origin.y + (part.top - _origin.v) * y,
                        _origin.x + (part.right - _origin.u) * x, _origin.y + (part.bottom - _origin.v) * y);
    }
    Vertex At(float x, float y) const {
        const float across = (x - _origin.x) / (_across.x - _origin.x), up = (y - _origin.y) / (_up.y - _origin.y);
        Vertex vertex = {x, y, 0, 0, _origin.color};
        for (const auto value : {&Vertex::u, &Vertex::v, &Vertex::first, &Vertex::second, &Vertex::third}) {
            const float start = _origin.*value;
            vertex.*value = start + (_across.*value - start) * across + (_up.*value - start) * up;
        }
        return vertex;
    }

private:
    AxisAlignedQuad(const Vertex& origin, const Vertex& across, const Vertex& up)
        : _origin(origin), _across(across), _up(up) {}
    Vertex _origin, _across, _up;
};

}  // namespace

// Works front to back, so the output is built in reverse and flipped at the end.
DrawData Occlusion::Cull(const DrawList& list) {
    _screen = list.Screen();
    _covers.clear();
    _vertices.clear();
    _commands.clear();
    int groups = 0;  // opacity group depth; a group's content is translucent and hides nothing
    for (auto command = list.Commands().rbegin(); command != list.Commands().rend(); ++command) {
        groups += (command->kind == Command::EndGroup) - (command->kind == Command::BeginGroup);
        const size_t before = _vertices.size();
        for (size_t i = command->first + command->count; i-- > command->first;) {
            AddQuad(&list.Vertices()[i * 4], *command, groups == 0);
        }
        Command kept = *command;
        kept.count = (_vertices.size() - before) / 4;
        if (kept.kind == Command::Draw && kept.count == 0) continue;
        Command* next = _commands.empty() ? nullptr : &_commands.back();
        if (next && kept.kind == Command::Draw && next->kind == Command::Draw && kept.program == next->program &&
            kept.texture == next->texture) {
            next->count += kept.count;
        } else {
            _commands.push_back(kept);
        }
    }
    std::ranges::reverse(_vertices);
    std::ranges::reverse(_commands);
    size_t first = 0;
    for (Command& command : _commands) command.first = std::exchange(first, first + command.count);
    return {_screen, _vertices, _commands, list.Holes()};
}

void Occlusion::AddQuad(const Vertex* quad, const Command& command, bool canCover) {
    Box box = Intersection(BoundsOf(quad), {0, 0, _screen.width, _screen.height});
    const bool isLarge = AreaOf(box) >= SmallestShare * _screen.width * _screen.height;
    const std::optional<AxisAlignedQuad> upright = isLarge ? AxisAlignedQuad::Of(quad) : std::nullopt;
    const bool isPicture = command.program == Program::Picture || command.program == Program::Effect;
    const PictureParts parts = upright && isPicture && command.texture >= 0
                                   ? PictureCache::Get().FindParts(upright->Shown(command.texture))
                                   : PictureParts();
    if (parts.visible) box = Intersection(box, upright->OnScreen(*parts.visible));
    FindUncovered(box);
    if (_pieces.empty()) return;
    if (!upright) {
        for (int corner = 4; corner-- > 0;) _vertices.push_back(quad[corner]);
        return;
    }
    for (const Box& piece : _pieces) {
        _vertices.insert(_vertices.end(), {upright->At(piece.x, piece.Top()), upright->At(piece.Right(), piece.Top()),
                                           upright->At(piece.Right(), piece.y), upright->At(piece.x, piece.y)});
    }
    if (!canCover || quad->color >> 24 != 255) return;
    for (const std::optional<Region>& opaque : parts.opaque) {
        if (opaque) AddCover(Intersection(box, upright->OnScreen(*opaque)));
    }
}

void Occlusion::FindUncovered(const Box& box) {
    _pieces.clear();
    if (AreaOf(box) > 0) _pieces.push_back(box);
    for (const Box& cover : _covers) {
        if (AreaOf(Intersection(box, cover)) <= 0) continue;
        _rest.clear();
        for (const Box& piece : _pieces) {
            const Box hidden = Intersection(piece, cover);
            if (AreaOf(hidden) <= 0) {
                _rest.push_back(piece);
                continue;
            }
            for (const Box& side : {Spanning(piece.x, piece.y, piece.Right(), hidden.y),
                                    Spanning(piece.x, hidden.Top(), piece.Right(), piece.Top()),
                                    Spanning(piece.x, hidden.y, hidden.x, hidden.Top()),
                                    Spanning(hidden.Right(), hidden.y, piece.Right(), hidden.Top())}) {
                if (side.width > Slack && side.height > Slack) _rest.push_back(side);
            }
        }
        std::swap(_pieces, _rest);
    }
}

// A pixel is drawn when its centre lies inside the quad.
void Occlusion::AddCover(const Box& box) {
    const float left = std::round(box.x + Slack), bottom = std::round(box.y + Slack);
    const Box pixels = {left, bottom, std::round(box.Right() - Slack) - left, std::round(box.Top() - Slack) - bottom};
    if (pixels.width <= 0 || AreaOf(pixels) < SmallestShare * _screen.width * _screen.height) return;
    if (_covers.size() < MaxCovers) return _covers.push_back(pixels);
    Box& smallest = *std::ranges::min_element(_covers, {}, AreaOf);
    if (AreaOf(smallest) < AreaOf(pixels)) smallest = pixels;
}
