// What the engine needs to know of the game's look: layers, colours and fonts. The game defines the four enums and
// sets the theme before it loads anything. Each list is indexed by its enum.
#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <string_view>

#include "engine/base/geometry.h"

enum class DrawLayer : uint8_t;       // back to front; 0 inherits the parent's layer
enum class CollisionLayer : uint8_t;  // ray casts filter by it
enum class TextStyle : uint8_t;
enum class Tone : uint8_t;  // the colour of a text's outline

struct Theme {
    struct Style {
        Color color;
        float outline;  // width, as a fraction of the font size
    };
    struct Outline {
        Color color;
        Color shadow = color;  // of the same outline, drawn again a little lower
    };
    // Fonts differ in how large and how bold they look at one size; `scale` and `boldness` even that out.
    struct FontFile {
        const char* file;
        int face = 0;  // within a .ttc
        float scale = 1;
        float boldness = 0;  // thickens the strokes by this fraction of the font size
    };
    struct LanguageFonts {
        std::string_view code;
        std::array<size_t, 4> fonts;  // fallback order: the first that has a character draws it
        bool breaksAnywhere = false;
    };

    std::span<const std::string_view> drawLayerNames, collisionLayerNames, styleNames, toneNames;  // in templates
    std::span<const Style> styles;
    std::span<const Outline> tones;
    Color darkTextOutline;  // replaces the tone, with which dimmed text would merge
    Color backdrop;         // the clear colour, and the shade around spotlights
    Color particleShade;    // mixed into a particle's "deep" tint
    std::span<const FontFile> fonts;
    std::span<const LanguageFonts> languages;  // the first serves all that aren't listed
};
inline Theme CurrentTheme;

inline auto NamesOf(DrawLayer) {
    return CurrentTheme.drawLayerNames;
}
inline auto NamesOf(CollisionLayer) {
    return CurrentTheme.collisionLayerNames;
}
inline auto NamesOf(TextStyle) {
    return CurrentTheme.styleNames;
}
inline auto NamesOf(Tone) {
    return CurrentTheme.toneNames;
}
