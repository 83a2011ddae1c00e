// The game's layers, text palette and fonts, which main.cpp passes to the engine. Header only, so that tools that link
// only the engine can use it too.
#pragma once
#include "engine/base/theme.h"

enum class DrawLayer : uint8_t { None, SceneEffect, UIEffect, PopUI, PopUIEffect };
enum class CollisionLayer : uint8_t { None, Ball, EmptyBall, RayBorder };
enum class TextStyle : uint8_t { Ink, Soft, Pop };  // Pop: white, with an outline
// Pick the one that matches the background. The last two are for the names in the list of rooms.
enum class Tone : uint8_t { Ink, Green, Blue, Orange, Rose, Grey, Room, LockedRoom };

inline Theme GameTheme() {
    static constexpr std::string_view DrawLayers[] = {"None", "SceneEffect", "UIEffect", "PopUI", "PopUIEffect"};
    static constexpr std::string_view CollisionLayers[] = {"None", "Ball", "EmptyBall", "RayBorder"};
    static constexpr std::string_view StyleNames[] = {"ink", "soft", "pop"};
    static constexpr Theme::Style Styles[] = {{Rgb(0x4b2142), 0}, {Rgb(0x7a4a5c), 0}, {Rgb(0xffffff), 0.09f}};
    static constexpr std::string_view ToneNames[] = {"ink",  "green", "blue", "orange",
                                                     "rose", "grey",  "room", "locked-room"};
    static constexpr Theme::Outline Tones[] = {{Rgb(0x4b2142)},
                                               {Rgb(0x0c5633)},
                                               {Rgb(0x143d85)},
                                               {Rgb(0x8d3409)},
                                               {Rgb(0x7d0a3c)},
                                               {Rgb(0x544766)},
                                               {Rgb(0x9d062a), Rgb(0xc90548)},
                                               {Rgb(0x2f3c52), Rgb(0x384757)}};

    enum : size_t { Latin, Round, Thai, Japanese, Korean, Chinese, Traditional };
    static constexpr Theme::FontFile Fonts[] = {
        {"PoetsenOne_400Regular.ttf"},
        // In these two, much bolder strokes would close the gaps of "i" and the loops of Thai letters.
        {"Comfortaa_700Bold.ttf", 0, 0.88f, 0.05f},  // Cyrillic, Vietnamese
        {"Itim_400Regular.ttf", 0, 1.06f, 0.02f},
        {"NotoSansCJK-Bold.ttc", 0, 0.9f, 0.02f},  // one face per region's glyph forms
        {"NotoSansCJK-Bold.ttc", 1, 0.9f, 0.02f},
        {"NotoSansCJK-Bold.ttc", 2, 0.9f, 0.02f},
        {"NotoSansCJK-Bold.ttc", 3, 0.9f, 0.02f},
    };
    static constexpr Theme::LanguageFonts Languages[] = {
        {"", {Latin, Round, Thai, Chinese}},
        {"Ru", {Round, Latin, Thai, Chinese}},
        {"Vi", {Round, Latin, Thai, Chinese}},
        {"Th", {Thai, Latin, Round, Chinese}},
        {"Ja", {Japanese, Latin, Round, Thai}},  // Japanese texts have break marks between phrases
        {"Ko", {Korean, Latin, Round, Thai}},
        {"Zh", {Chinese, Latin, Round, Thai}, true},
        {"Zht", {Traditional, Latin, Round, Thai}, true},
    };
    return {.drawLayerNames = DrawLayers,
            .collisionLayerNames = CollisionLayers,
            .styleNames = StyleNames,
            .toneNames = ToneNames,
            .styles = Styles,
            .tones = Tones,
            .darkTextOutline = Rgb(0xfff8ea),
            .backdrop = Rgb(0x2a0f33),
            .particleShade = Rgb(0x3a1440),
            .fonts = Fonts,
            .languages = Languages};
}
