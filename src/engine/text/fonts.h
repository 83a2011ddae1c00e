// Fonts of the current language: text shaping, font fallback and the glyph cache. Lengths are fractions of the font
// size, y up.
#pragma once
#include <string_view>
#include <vector>

#include "engine/graphics/draw_list.h"

// A shaped glyph at font size 1.
struct Glyph {
    uint32_t index = 0;
    uint16_t font = 0;   // index into the theme's fonts
    uint32_t start = 0;  // byte offset of its character in the text
    Point pen;           // relative to the start of the baseline
};

namespace Fonts {

// "En", "Zht". Visible texts update in the next frame. The language's fonts come first, then all others as fallbacks:
// together they have Latin, Cyrillic, Greek, Thai, Chinese, Japanese and Korean.
void SetLanguage(std::string_view code);
bool BreaksAnywhere();  // lines may break between any two characters
float BaseDrop();       // how far the baseline is below the middle of a line
int Version();          // changes when all layouts become stale

// Appends the text's glyphs from left to right and returns its width; scripts written from right to left aren't
// supported. An empty `language` means the current one.
float Shape(std::string_view text, std::vector<Glyph>& glyphs, std::string_view language = "");
bool CanDraw(std::string_view text);  // false if a character is in none of the fonts

// Rasterises the glyph on first use (about a millisecond) unless Prepare has. `fine` is for very large text. Spaces
// have no region. Null if this frame's budget for new glyphs is spent.
const GlyphQuad* Find(const Glyph& glyph, bool fine);
// Rasterises the text's glyphs in the background. Does nothing without a renderer.
void Prepare(std::string_view text);

}  // namespace Fonts
