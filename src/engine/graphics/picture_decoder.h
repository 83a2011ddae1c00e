// Decodes WebP assets, with mipmaps, edge padding and trimming. Safe on any thread.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/graphics/atlas_page.h"
#include "engine/graphics/renderer.h"

using OpaqueRegions = std::array<std::optional<Region>, 4>;  // the largest rectangles without any transparency

// Returns a sub-region; `share` runs from 0 to 1 across `whole`.
inline Region PartOf(const Region& whole, const Region& share) {
    const float width = whole.right - whole.left, height = whole.bottom - whole.top;
    return {whole.texture, whole.left + share.left * width, whole.top + share.top * height,
            whole.left + share.right * width, whole.top + share.bottom * height};
}

struct DecodeOptions {
    bool mipmaps = false;                    // generate mip levels down to one pixel
    int edge = 0;                            // border pixels to repeat; both sides are then padded to a multiple of 4
    bool trims = false;                      // crop transparent margins; only without mipmaps and edge
    float detail = 1;                        // decode scale
    IntegerRectangle part;                   // reads only this part of the file; x and y are even
    std::vector<Region> areas = {Region()};  // where to search for opaque regions: on a page, its pictures
};

struct DecodedPicture {
    std::vector<Pixels> levels;         // empty if the file can't be read
    const char* error = "";             // then the reason
    int width = 0, height = 0;          // without the edge
    Region whole;                       // the picture in level 0; exceeds it if margins were trimmed
    std::vector<OpaqueRegions> opaque;  // for each of the options' areas, as fractions of the picture
};
int ScaledSide(int side, float detail);
int SideWithEdge(int side, int edge);
DecodedPicture DecodePicture(const std::string& key, const DecodeOptions& options);
