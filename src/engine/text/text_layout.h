// Words wrapped and shrunk to their box. Made once for the same words and kept, so that opening a view again is cheap.
#pragma once
#include <memory>
#include <string>

#include "engine/scene/layout.h"
#include "engine/text/fonts.h"

class Text;

struct TextRequest {
    std::string words;
    float size = 38;
    int lines = 1;   // at most
    float edge = 0;  // what an outline adds to each side, as a share of the size
    Size box;        // none: as long as it is
    Align align = Align::Middle;
    float lineSpacing = 1;
    std::string font;  // a language code; empty for the current language
    bool operator==(const TextRequest&) const = default;
};

struct TextLayout {
    float size = 0;             // after shrinking
    Size extent;                // what it needs
    bool fits = true;           // without shrinking below 70 %
    std::vector<Glyph> glyphs;  // pens in canvas units, around the middle of the box
    // In the units of `glyphs`; made when they are first drawn.
    const std::vector<GlyphQuad>& Letters(bool fine) const;

private:
    mutable std::vector<GlyphQuad> _letters;
    mutable int _made = 0;  // the letters' version
    mutable bool _fine = false;
};

// What a Text component asks for in a box of this size.
TextRequest LayoutRequest(const Text& text, Size box);
// Valid until the fonts' version changes.
std::shared_ptr<const TextLayout> LayOut(const TextRequest& text);
