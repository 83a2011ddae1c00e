// Opaque and visible regions of loaded pictures, for occlusion culling, and upload statistics.
#pragma once
#include <array>
#include <optional>

#include "engine/graphics/draw_list.h"

using OpaqueRegions = std::array<std::optional<Region>, 4>;  // the largest rectangles without any transparency

struct PictureParts {  // regions of its texture
    OpaqueRegions opaque;
    std::optional<Region> visible;  // every texel outside is transparent
};

// Returns a sub-region; `share` runs from 0 to 1 across `whole`.
inline Region PartOf(const Region& whole, const Region& share) {
    const float width = whole.right - whole.left, height = whole.bottom - whole.top;
    return {whole.texture, whole.left + share.left * width, whole.top + share.top * height,
            whole.left + share.right * width, whole.top + share.bottom * height};
}

namespace Pictures {

PictureParts FindParts(const Region& shown);  // of the loaded picture in which this region lies
size_t NewTextureBytes();                     // of the pictures whose upload began in the last frame
void ForgetRenderer();                        // for tests: nothing loads until the next frame is drawn, as at startup

}  // namespace Pictures
