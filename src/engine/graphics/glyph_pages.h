// Letters as distance fields on large textures.
#pragma once
#include <vector>

#include "engine/graphics/draw_list.h"

class Renderer;

struct GreyBitmap {  // the first row is the uppermost
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
};

class GlyphPages {
public:
    static constexpr int Side = 2048;  // pixels; a page holds about 500 letters

    // The region's texture is the number of the page. A new page is begun when the last one is full.
    Region Add(const GreyBitmap& field);
    size_t Count() const { return _pages.size(); }
    // A letter takes a millisecond to make, so only a few may be made between BeginFrame and Update.
    void BeginFrame() { _newLetters = 0, _isInFrame = true; }
    bool HasTimeForLetter() const { return !_isInFrame || _newLetters < 8; }
    int NewLetters() const { return _newLetters; }
    void Clear();  // regions of before mean nothing any more

    // Sends the rows that changed. Answers the texture of each page.
    const std::vector<int>& Update(Renderer& renderer);

private:
    struct Page {
        std::vector<uint8_t> pixels;
        int x = 0, y = 0, rowHeight = 0;     // where the next letter goes
        int changedFrom = 0, changedTo = 0;  // rows
    };
    std::vector<Page> _pages;
    std::vector<int> _textures;
    int _newLetters = 0;
    bool _isInFrame = false;
    int _starts = 0;  // of the renderer
};

GlyphPages& AllGlyphPages();
