#include "engine/graphics/glyph_pages.h"

#include <algorithm>

#include "engine/graphics/renderer.h"

GlyphPages& AllGlyphPages() {
    static GlyphPages pages;
    return pages;
}

Region GlyphPages::Add(const GreyBitmap& field) {
    constexpr int Gap = 1;  // keeps neighbouring glyphs from bleeding into each other
    _newGlyphs++;
    if (!_pages.empty() && _pages.back().x + field.width > Side) {
        Page& page = _pages.back();
        page.y += page.rowHeight + Gap;
        page.x = page.rowHeight = 0;
    }
    if (_pages.empty() || _pages.back().y + field.height > Side) _pages.emplace_back();
    Page& page = _pages.back();
    page.pixels.resize(std::max(page.pixels.size(), size_t(page.y + field.height) * Side));
    for (int y = 0; y < field.height; y++) {
        std::copy_n(&field.pixels[size_t(y * field.width)], field.width,
                    &page.pixels[size_t((page.y + y) * Side + page.x)]);
    }
    const bool changed = page.changedFrom < page.changedTo;
    page.changedFrom = changed ? std::min(page.changedFrom, page.y) : page.y;
    page.changedTo = std::max(page.changedTo, page.y + field.height);
    const auto part = [](int pixel) { return float(pixel) / Side; };
    const Region region = {int(_pages.size()) - 1, part(page.x), part(page.y), part(page.x + field.width),
                           part(page.y + field.height)};
    page.x += field.width + Gap;
    page.rowHeight = std::max(page.rowHeight, field.height);
    return region;
}

void GlyphPages::Clear() {
    _pages.clear();
}

const std::vector<int>& GlyphPages::Update(Renderer& renderer) {
    _isInFrame = false;
    if (_starts != renderer.Starts()) {
        _starts = renderer.Starts();
        _textures.clear();
        for (Page& page : _pages) {
            page.changedFrom = 0;
            page.changedTo = int(page.pixels.size()) / Side;
        }
    }
    for (size_t i = 0; i < _pages.size(); i++) {
        Page& page = _pages[i];
        if (i == _textures.size()) _textures.push_back(renderer.AddTexture(Renderer::Format::Coverage, Side, Side));
        if (page.changedFrom >= page.changedTo) continue;
        renderer.SetPixels(_textures[i], 0, 0, page.changedFrom, Side, page.changedTo - page.changedFrom,
                           &page.pixels[size_t(page.changedFrom) * Side]);
        page.changedFrom = page.changedTo = 0;
    }
    return _textures;
}
