#include "engine/graphics/atlas_page.h"

#include <fmt/core.h>

#include <algorithm>

namespace {

using Areas = std::vector<IntegerRectangle>;

// Swap and pop. The resulting order affects where the next picture goes.
void RemoveAt(Areas& areas, size_t index) {
    areas[index] = areas.back();
    areas.pop_back();
}

bool Contains(const IntegerRectangle& outer, const IntegerRectangle& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() && inner.Top() <= outer.Top();
}

// Splits `area` into the free rectangles around `taken`.
void GenerateDividedAreas(const IntegerRectangle& area, const IntegerRectangle& taken, Areas& rest) {
    if (area.Right() > taken.Right()) {
        rest.push_back({taken.Right(), area.y, area.Right() - taken.Right(), area.height});
    }
    if (taken.x > area.x) rest.push_back({area.x, area.y, taken.x - area.x, area.height});
    if (area.Top() > taken.Top()) rest.push_back({area.x, taken.Top(), area.width, area.Top() - taken.Top()});
    if (taken.y > area.y) rest.push_back({area.x, area.y, area.width, taken.y - area.y});
}

void FilterSelfSubAreas(Areas& areas) {
    for (size_t i = areas.size(); i-- > 0;) {
        for (size_t other = areas.size(); other-- > 0;) {
            if (other == i || !Contains(areas[other], areas[i])) continue;
            RemoveAt(areas, i);
            break;
        }
    }
}

}  // namespace

std::string IntegerRectangle::ToString() const {
    return fmt::format("x{}_y:{}_width:{}_height{}_top:{}_right{}", x, y, width, height, Top(), Right());
}

void DynamicAtlasPage::ResetPage() {
    _used = 0;
    _recycleAreas.clear();
    _freeAreas = {{0, 0, _width, _height}};
}

std::optional<IntegerRectangle> DynamicAtlasPage::GetRecycleRect(int width, int height) {
    const auto sameSize = [&](const IntegerRectangle& area) { return area.width == width && area.height == height; };
    const auto recycled = std::ranges::find_if(_recycleAreas, sameSize);
    if (recycled == _recycleAreas.end()) return {};
    const IntegerRectangle area = *recycled;
    _recycleAreas.erase(recycled);
    return area;
}

std::optional<IntegerRectangle> DynamicAtlasPage::InsertArea(int width, int height) {
    if (const std::optional<IntegerRectangle> recycled = GetRecycleRect(width, height)) {
        _used++;
        return recycled;
    }
    const int free = GetFreeAreaIndex(width, height);
    if (free < 0) return {};
    const IntegerRectangle area = {_freeAreas[size_t(free)].x, _freeAreas[size_t(free)].y, width, height};
    GenerateNewFreeAreas(area);
    _used++;
    return area;
}

void DynamicAtlasPage::RemoveArea(const IntegerRectangle& area) {
    _recycleAreas.push_back(area);
    if (--_used == 0) ResetPage();
}

// Returns the leftmost free area that fits, or the first that the picture fills from side to side; -1 if none fits.
int DynamicAtlasPage::GetFreeAreaIndex(int width, int height) const {
    int best = -1, left = _width;
    for (size_t i = _freeAreas.size(); i-- > 0;) {
        const IntegerRectangle& free = _freeAreas[i];
        if (free.x >= left || width > free.width || height > free.height) continue;
        const bool padded = width + Padding <= free.width && height + Padding <= free.height;
        const int across = padded ? width + Padding : width, up = padded ? height + Padding : height;
        best = int(i);
        left = free.x;
        if ((across == free.width && free.width <= free.height && free.Right() < _width) ||
            (up == free.height && free.height <= free.width)) {
            break;
        }
    }
    return best;
}

void DynamicAtlasPage::GenerateNewFreeAreas(const IntegerRectangle& taken) {
    const IntegerRectangle padded = {taken.x, taken.y, taken.width + Padding, taken.height + Padding};
    Areas rest;
    for (size_t i = _freeAreas.size(); i-- > 0;) {
        const IntegerRectangle free = _freeAreas[i];
        const bool touches =
            taken.x < free.Right() && free.x <= padded.Right() && taken.y < free.Top() && free.y <= padded.Top();
        if (!touches) continue;
        GenerateDividedAreas(free, padded, rest);
        RemoveAt(_freeAreas, i);
    }
    FilterSelfSubAreas(rest);
    _freeAreas.insert(_freeAreas.end(), rest.rbegin(), rest.rend());
}
