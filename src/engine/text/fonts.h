// The fonts of the language that is shown: what letters look like and how wide words are. Sizes are shares of a text's
// size, y up.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "engine/graphics/draw_list.h"

// A letter of a text of size 1.
struct Glyph {
    uint32_t index = 0;
    uint16_t font = 0;   // in the list of its language
    uint32_t start = 0;  // of its letter in the words, in bytes
    Point pen;           // from the start of the base line
};

namespace Fonts {

// "En", "Zht". Texts that are shown follow in the next picture. Its own fonts come first, then all others, so that any
// name in any script can be shown.
void SetLanguage(std::string_view code);
bool BreaksAnywhere();  // lines may end between any two letters
float BaseDrop();       // how far the base line lies below the middle of a line
int Version();          // another one: all layouts are out of date

// Answers the width. The glyphs stand in the order of the words.
float Shape(std::string_view words, std::vector<Glyph>& glyphs, std::string_view language = "");

// Made when first asked for, in about a millisecond, or ahead by Prepare. `fine` ones are for very large texts.
// Blanks have no region. Null if this frame has no more time for it.
const GlyphQuad* Find(const Glyph& glyph, bool fine);
// Makes the letters of these words in the background, where frames are drawn.
void Prepare(std::string_view words);

}  // namespace Fonts
