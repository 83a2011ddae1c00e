// Glyph atlas: signed distance fields packed into large textures.
#pragma once
#include <vector>

#include "engine/graphics/draw_list.h"

class Renderer;

struct GreyBitmap {  // top row first
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
};

class GlyphPages {
public:
    static constexpr int Side = 2048;  // pixels; a page holds about 500 glyphs

    // The region's `texture` is the page index. Starts a new page when the last one is full.
    Region Add(const GreyBitmap& field);
    size_t Count() const { return _pages.size(); }
    // Rasterising a glyph takes a millisecond, so only a few are allowed between BeginFrame and Update.
    void BeginFrame() { _newGlyphs = 0, _isInFrame = true; }
    bool HasTimeForGlyph() const { return !_isInFrame || _newGlyphs < 8; }
    int NewGlyphs() const { return _newGlyphs; }
    void Clear();  // invalidates all regions

    // Uploads the changed rows. Returns the texture of each page.
    const std::vector<int>& Update(Renderer& renderer);

private:
    struct Page {
        std::vector<uint8_t> pixels;         // down to the last used row
        int x = 0, y = 0, rowHeight = 0;     // position of the next glyph
        int changedFrom = 0, changedTo = 0;  // rows
    };
    std::vector<Page> _pages;
    std::vector<int> _textures;
    int _newGlyphs = 0;
    bool _isInFrame = false;
    int _starts = 0;  // Renderer::Starts() at the last upload
};

GlyphPages& AllGlyphPages();
