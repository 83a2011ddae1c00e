// Text layout: wraps text and shrinks it to fit its box. Layouts are cached, so reopening a view is cheap.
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
    float edge = 0;  // outline width on each side, as a fraction of `size`
    Size box;        // zero: unbounded
    Align align = Align::Middle;
    float lineSpacing = 1;
    std::string font;  // a language code; empty for the current language
    bool operator==(const TextRequest&) const = default;
};

struct TextLayout {
    float size = 0;             // after shrinking
    Size extent;                // bounding size
    bool fits = true;           // without shrinking below 70 %
    std::vector<Glyph> glyphs;  // pen positions in canvas units, relative to the box's centre
    // Quads in the units of `glyphs`, built on first use. `fine` selects high-resolution glyphs.
    const std::vector<GlyphQuad>& Letters(bool fine) const;

private:
    mutable std::vector<GlyphQuad> _letters;
    mutable int _made = 0;  // Fonts::Version() of the cached quads
    mutable bool _fine = false;
};

// The request for a Text component in a box of this size.
TextRequest LayoutRequest(const Text& text, Size box);
// Valid until the fonts' version changes.
std::shared_ptr<const TextLayout> LayOut(const TextRequest& text);
