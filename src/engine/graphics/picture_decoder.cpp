/*
 * Turns a WebP asset into premultiplied RGBA pixels ready for upload. DecodePicture crops and
 * scales while decoding, writes into a buffer that may have padding, then looks for opaque
 * rectangles, trims transparent borders and builds the mipmaps. That order matters, since each
 * step relies on the pixel layout the previous one left. On failure the result has an error text
 * and no levels, which is how callers recognize it.
 */
#include "engine/graphics/picture_decoder.h"

#include <webp/decode.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/io/files.h"

namespace {

// Averages blocks of 2 x 2 pixels for the next mipmap level. An odd last row or column is left
// out: a width of 5 gives 2, from columns 0 to 3. Premultiplied colours can be averaged directly,
// without transparent pixels tinting the edge.
Pixels Half(const Pixels& from) {
    Pixels to = {std::max(1, from.width / 2), std::max(1, from.height / 2), {}};
    to.bytes.resize(size_t(to.width) * size_t(to.height) * 4);
    // For a side of one pixel the step is 0, so the same pixel is read twice instead of one beyond
    // the buffer.
    const size_t row = size_t(from.width) * 4, right = from.width > 1 ? 4 : 0, below = from.height > 1 ? row : 0;
    for (int y = 0; y < to.height; y++) {
        const uint8_t* a = &from.bytes[size_t(2 * y) * row];
        uint8_t* out = &to.bytes[size_t(y * to.width) * 4];
        for (int x = 0; x < to.width; x++, a += 2 * right, out += 4) {
            for (size_t i = 0; i < 4; i++) {
                out[i] = uint8_t((a[i] + a[i + right] + a[i + below] + a[i + right + below] + 2) / 4);
            }
        }
    }
    return to;
}

// Fills the padding around the picture with its nearest pixels.
void RepeatEdge(Pixels& pixels, const DecodedPicture& picture, int edge) {
    const size_t row = size_t(pixels.width) * 4;
    const int right = edge + picture.width, below = edge + picture.height;
    for (int y = edge; y < below; y++) {
        uint8_t* line = &pixels.bytes[size_t(y) * row];
        for (int x = 0; x < edge; x++) std::memcpy(line + 4 * x, line + 4 * edge, 4);
        for (int x = right; x < pixels.width; x++) std::memcpy(line + 4 * x, line + 4 * (right - 1), 4);
    }
    // Whole rows are copied after their sides have been filled, which fills the corners too.
    const auto copy = [&](int from, int to) {
        std::memcpy(&pixels.bytes[size_t(to) * row], &pixels.bytes[size_t(from) * row], row);
    };
    for (int y = 0; y < edge; y++) copy(edge, y);
    for (int y = below; y < pixels.height; y++) copy(below - 1, y);
}

uint8_t AlphaAt(const Pixels& pixels, int x, int y) {
    return pixels.bytes[size_t(y * pixels.width + x) * 4 + 3];
}

struct Cells {  // a coarse grid over a picture
    int columns, rows;
    std::vector<uint8_t> isOpaque;
};
struct CellRange {
    int left = 0, top = 0, right = 0, bottom = 0;
    int Count() const { return (right - left) * (bottom - top); }
};

// Finds the largest rectangle of opaque cells by the histogram method, and clears those cells.
CellRange TakeLargest(Cells& cells) {
    // Each height counts the opaque cells from the current row upwards. The extra last column
    // stays 0 and so closes the rectangles still open at the right end. The stack holds columns of
    // rising height.
    std::vector<int> heights(size_t(cells.columns) + 1), rising;
    CellRange best;
    for (int row = 0; row < cells.rows; row++) {
        rising.clear();
        for (int column = 0; column <= cells.columns; column++) {
            int& height = heights[size_t(column)];
            height = column < cells.columns && cells.isOpaque[size_t(row * cells.columns + column)] ? height + 1 : 0;
            while (!rising.empty() && heights[size_t(rising.back())] >= height) {
                const int tall = heights[size_t(rising.back())];
                rising.pop_back();
                // The rectangle reaches left to the next lower column and right to the current
                // one. Heights 2, 3, 1 give 1 x 3 cells for the second column, then 2 x 2 for the
                // first, which is the best.
                const CellRange range = {rising.empty() ? 0 : rising.back() + 1, row + 1 - tall, column, row + 1};
                if (range.Count() > best.Count()) best = range;
            }
            rising.push_back(column);
        }
    }
    // Cleared so that the next call finds another rectangle that doesn't overlap this one.
    for (int row = best.top; row < best.bottom; row++) {
        std::fill_n(&cells.isOpaque[size_t(row * cells.columns + best.left)], best.right - best.left, false);
    }
    return best;
}

OpaqueRegions FindOpaque(const Pixels& pixels, const DecodedPicture& picture, int edge, const Region& area) {
    constexpr int Margin = 4;  // filtering and mipmaps blend in neighbouring pixels
    const auto pixelOf = [](float share, int all) { return int(std::lround(share * float(all))); };
    const int left = pixelOf(area.left, picture.width), width = pixelOf(area.right, picture.width) - left;
    const int top = pixelOf(area.top, picture.height), height = pixelOf(area.bottom, picture.height) - top;
    // Keeps the grid within 256 cells a side: 1000 pixels give cells of 4 and 250 columns. One
    // pixel that isn't fully opaque rules out its whole cell.
    const int side = std::max(width, height) / 256 + 1;
    Cells cells = {(width + side - 1) / side, (height + side - 1) / side};
    cells.isOpaque.assign(size_t(cells.columns * cells.rows), true);
    for (int y = 0; y < height; y++) {
        uint8_t* row = &cells.isOpaque[size_t(y / side * cells.columns)];
        for (int x = 0; x < width; x++) {
            if (AlphaAt(pixels, edge + left + x, edge + top + y) < 255) row[x / side] = false;
        }
    }
    // The margin applies just to inner sides. With cells of 4 and a width of 1000, cell 10 starts
    // at 44 / 1000 and cell 100 ends at 396 / 1000, while the outer borders stay at 0 and 1.
    const auto start = [&](int cell, int all) { return cell ? float(cell * side + Margin) / float(all) : 0; };
    const auto end = [&](int cell, int all) {
        return cell * side < all ? float(cell * side - Margin) / float(all) : 1;
    };
    OpaqueRegions found;
    for (std::optional<Region>& next : found) {
        const CellRange range = TakeLargest(cells);
        const Region region = {-1, start(range.left, width), start(range.top, height), end(range.right, width),
                               end(range.bottom, height)};
        // Reached when no opaque cell is left or the margins have used up the rectangle. The
        // remaining entries stay empty.
        if (region.left >= region.right || region.top >= region.bottom) break;
        next = PartOf(area, region);
    }
    return found;
}

// Keeps one transparent pixel on each trimmed side, for clamp-to-edge. Returns the region of the untrimmed picture.
Region Trim(Pixels& pixels) {
    int left = pixels.width, right = 0, top = pixels.height, bottom = 0;
    for (int y = 0; y < pixels.height; y++) {
        int first = 0, end = pixels.width;
        while (first < end && !AlphaAt(pixels, first, y)) first++;
        while (first < end && !AlphaAt(pixels, end - 1, y)) end--;
        if (first == end) continue;
        left = std::min(left, first), right = std::max(right, end), top = std::min(top, y), bottom = y + 1;
    }
    left = std::max(0, left - 1), right = std::min(pixels.width, right + 1);
    top = std::max(0, top - 1), bottom = std::min(pixels.height, bottom + 1);
    Pixels kept = {right - left, bottom - top, {}};
    // A fully transparent picture ends up here: at a width of 100, left is 99 and right is 1, so
    // the kept width is negative. It stays untrimmed.
    if (kept.width <= 0 || (kept.width == pixels.width && kept.height == pixels.height)) return {};
    kept.bytes.reserve(size_t(kept.width * kept.height) * 4);
    for (int y = top; y < bottom; y++) {
        const uint8_t* row = &pixels.bytes[size_t(y * pixels.width + left) * 4];
        kept.bytes.insert(kept.bytes.end(), row, row + kept.width * 4);
    }
    const auto width = float(kept.width), height = float(kept.height);
    // In units of the trimmed texture, so it reaches beyond 0 to 1. If columns 20 to 59 of 100 are
    // visible, 19 to 60 are kept, and the whole runs from -19 / 42 to 81 / 42.
    const Region whole = {-1, float(-left) / width, float(-top) / height, float(pixels.width - left) / width,
                          float(pixels.height - top) / height};
    pixels = std::move(kept);
    return whole;
}

DecodedPicture Unreadable(VP8StatusCode status) {
    // Indexed by the status code, so the order must match VP8StatusCode.
    constexpr const char* Names[] = {"Ok",        "OutOfMemory", "InvalidParam", "BitstreamError", "UnsupportedFeature",
                                     "Suspended", "UserAbort",   "NotEnoughData"};
    return {.error = size_t(status) < std::size(Names) ? Names[status] : "Unknown"};
}

}  // namespace

// The cache measures slots with this same function, so its rounding must agree with the decoder's.
// The minimum of 1 keeps thin pictures from vanishing.
int ScaledSide(int side, float detail) {
    return std::max(1, int(std::lround(float(side) * detail)));
}

int SideWithEdge(int side, int edge) {
    // Padded sides are rounded up to a multiple of 4: 101 with an edge of 2 gives 108. The surplus
    // lies on the right and below.
    return edge ? (side + 2 * edge + 3) / 4 * 4 : side;
}

DecodedPicture DecodePicture(const std::string& key, const DecodeOptions& options) {
    const std::optional<std::string> text = ReadAsset(key);
    if (!text) return {.error = "NoFile"};
    const auto* bytes = reinterpret_cast<const uint8_t*>(text->data());
    WebPDecoderConfig config;
    if (!WebPInitDecoderConfig(&config)) return Unreadable(VP8_STATUS_INVALID_PARAM);
    if (const VP8StatusCode status = WebPGetFeatures(bytes, text->size(), &config.input)) return Unreadable(status);
    const IntegerRectangle& part = options.part;
    DecodedPicture picture = {.width = ScaledSide(part.width ? part.width : config.input.width, options.detail),
                              .height = ScaledSide(part.height ? part.height : config.input.height, options.detail)};
    Pixels pixels = {SideWithEdge(picture.width, options.edge), SideWithEdge(picture.height, options.edge), {}};
    pixels.bytes.resize(size_t(pixels.width) * size_t(pixels.height) * 4);
    // WebP writes straight into the padded buffer, starting after the top and left edges. The
    // stride is the padded width, and the size passed on is what remains after this offset.
    const size_t start = size_t(options.edge * pixels.width + options.edge) * 4;
    config.options.use_cropping = part.width > 0;
    config.options.crop_left = part.x;
    config.options.crop_top = part.y;
    config.options.crop_width = part.width;
    config.options.crop_height = part.height;
    config.options.use_scaling = options.detail != 1;
    config.options.scaled_width = picture.width;
    config.options.scaled_height = picture.height;
    config.output.colorspace = MODE_rgbA;  // premultiplied
    config.output.is_external_memory = 1;
    config.output.u.RGBA = {pixels.bytes.data() + start, pixels.width * 4, pixels.bytes.size() - start};
    if (const VP8StatusCode status = WebPDecode(bytes, text->size(), &config)) return Unreadable(status);
    if (options.edge) RepeatEdge(pixels, picture, options.edge);
    // Needs the untrimmed pixels, so it comes before Trim. It adds one entry per area in the same
    // order, because FindParts uses one index for both lists.
    for (const Region& area : options.areas) picture.opaque.push_back(FindOpaque(pixels, picture, options.edge, area));
    if (options.trims) picture.whole = Trim(pixels);
    std::vector<Pixels>& levels = picture.levels;
    levels.push_back(std::move(pixels));
    // The chain must go down to 1 x 1 to be complete for the GPU: 8 x 3 is followed by 4 x 1, 2 x
    // 1 and 1 x 1.
    while (options.mipmaps && std::max(levels.back().width, levels.back().height) > 1) {
        levels.push_back(Half(levels.back()));
    }
    return picture;
}
