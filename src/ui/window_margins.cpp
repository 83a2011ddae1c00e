#include "ui/window_margins.h"

#include <cmath>

#include "engine/graphics/picture.h"

void PaintWindowMargins(DrawList& list, const Box& frame) {
    constexpr struct {
        float width;  // canvas units
        int rgb;
        float alpha;
    } Rings[] = {{34, 0x3a1440, 0.15f}, {26, 0x3a1440, 0.25f}, {18, 0x8a4a3a, 1}, {15, 0xf0b03c, 1},
                 {11, 0xfff0a8, 1},     {8, 0xffc93f, 1},      {3, 0xb5651c, 1}};
    const Size window = list.Screen();
    const float unit = frame.height / 1920;
    const Picture wallpaper("ui/wallpaper");
    const float tile = std::max(std::round(wallpaper.GetSize().width * unit), 64.f);  // whole pixels, or seams show
    const float left = std::fmod(std::floor(window.width / 2), tile) - tile;          // symmetric about the middle
    list.PushClip({}, frame, true);
    for (float y = 0; y < window.height; y += tile) {
        for (float x = left; x < window.width; x += tile) list.AddPicture({}, wallpaper.Use(), {x, y, tile, tile}, {});
    }
    for (const auto& ring : Rings) {
        const float out = ring.width * unit;
        const Box box = {frame.x - out, frame.y - out, frame.width + 2 * out, frame.height + 2 * out};
        list.AddPicture({}, Pictures::White().Use(), box, {Rgb(ring.rgb, ring.alpha)});
    }
    list.PopClip();
}
