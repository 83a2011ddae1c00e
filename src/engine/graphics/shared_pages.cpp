#include "engine/graphics/shared_pages.h"

#include <algorithm>

namespace {

constexpr int Levels = 11;

int AddPage(Renderer& renderer) {
    constexpr int Side = SharedPages::Side;
    const int texture = renderer.AddTexture(Renderer::Format::Color, Side, Side, Levels);
    const std::vector<uint8_t> nothing(size_t(Side * Side) * 4);
    for (int level = 0; level < Levels; level++) {
        renderer.SetPixels(texture, level, 0, 0, Side >> level, Side >> level, nothing.data());
    }
    return texture;
}

}  // namespace

SharedPages::Place SharedPages::Add(const PictureFile& picture, Renderer& renderer) {
    const Pixels& whole = picture.levels[0];
    size_t number = 0;
    std::optional<IntegerRectangle> area;
    while (!area) {
        if (number == _pages.size()) _pages.emplace_back();
        area = _pages[number].areas.InsertArea(whole.width, whole.height);
        if (!area) number++;
    }
    Page& page = _pages[number];
    if (page.texture < 0) page.texture = AddPage(renderer);
    for (size_t level = 0; level < picture.levels.size(); level++) {
        const Pixels& pixels = picture.levels[level];
        renderer.SetPixels(page.texture, int(level), area->x >> level, area->y >> level, pixels.width, pixels.height,
                           pixels.bytes.data());
    }
    const float left = float(area->x + Edge) / Side, top = float(area->y + Edge) / Side;
    const float right = left + float(picture.width) / Side, bottom = top + float(picture.height) / Side;
    return {number, *area, {page.texture, left, top, right, bottom}};
}

void SharedPages::Remove(const Place& place, Renderer& renderer) {
    Page& page = _pages[place.page];
    page.areas.RemoveArea(place.area);
    if (!page.areas.IsEmpty()) return;
    renderer.RemoveTexture(page.texture);
    page.texture = -1;
}

size_t SharedPages::Bytes() const {
    const auto exist = std::ranges::count_if(_pages, [](const Page& page) { return page.texture >= 0; });
    return size_t(exist) * Side * Side * 4 * 4 / 3;
}
