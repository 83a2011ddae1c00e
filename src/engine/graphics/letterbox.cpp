#include "engine/graphics/letterbox.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/world.h"

namespace {

constexpr float Narrowest = 9 / 22.f, Widest = 3 / 4.f;
constexpr float Noticeable = 0.02f;  // difference in aspect ratio

float Aspect = 9 / 16.f;
Size Margins;  // of both sides together

float AspectFor(Size window) {
    return std::clamp(window.width / window.height, Narrowest, Widest);
}

}  // namespace

namespace Letterbox {

void Start(Size window) {
    if (window.width <= 0 || window.height <= 0) return;
    Aspect = AspectFor(window);
    Resize(window);
}

void Resize(Size window) {
    const Size frame = {std::min(window.width, std::round(window.height * Aspect)),
                        std::min(window.height, std::round(window.width / Aspect))};
    if (frame.width <= 0 || frame.height <= 0) return;
    Margins = {window.width - frame.width, window.height - frame.height};
    World::SetScreenPixels(frame);
}

bool IsOutOfShape() {
    return std::abs(AspectFor(Window()) - Aspect) > Noticeable;
}

Size Window() {
    const Size frame = World::ScreenPixels();
    return {frame.width + Margins.width, frame.height + Margins.height};
}

Box Frame() {
    const Size frame = World::ScreenPixels();
    return {std::floor(Margins.width / 2), std::floor(Margins.height / 2), frame.width, frame.height};
}

}  // namespace Letterbox
