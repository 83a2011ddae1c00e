#include "engine/graphics/letterbox.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/world.h"

namespace {

constexpr float Widest = 3 / 4.f;

float Aspect = 9 / 16.f;
Size Margins;  // of both sides together

}  // namespace

namespace Letterbox {

void Start(Size window) {
    if (window.width <= 0 || window.height <= 0) return;
    Aspect = std::min(window.width / window.height, Widest);
    Resize(window);
}

void Resize(Size window) {
    const Size frame = {std::min(window.width, std::round(window.height * Aspect)),
                        std::min(window.height, std::round(window.width / Aspect))};
    if (frame.width <= 0 || frame.height <= 0) return;
    Margins = {window.width - frame.width, window.height - frame.height};
    World::SetScreenPixels(frame);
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
