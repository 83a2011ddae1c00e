#include "engine/graphics/picture_file.h"

#include <webp/decode.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/platform/files.h"

namespace {

Pixels Half(const Pixels& from) {
    Pixels to = {std::max(1, from.width / 2), std::max(1, from.height / 2), {}};
    to.bytes.resize(size_t(to.width) * size_t(to.height) * 4);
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

// What lies around the picture in the middle becomes like its nearest pixel.
void RepeatEdge(Pixels& pixels, const PictureFile& picture, int edge) {
    const size_t row = size_t(pixels.width) * 4;
    const int right = edge + picture.width, below = edge + picture.height;
    for (int y = edge; y < below; y++) {
        uint8_t* line = &pixels.bytes[size_t(y) * row];
        for (int x = 0; x < edge; x++) std::memcpy(line + 4 * x, line + 4 * edge, 4);
        for (int x = right; x < pixels.width; x++) std::memcpy(line + 4 * x, line + 4 * (right - 1), 4);
    }
    const auto copy = [&](int from, int to) {
        std::memcpy(&pixels.bytes[size_t(to) * row], &pixels.bytes[size_t(from) * row], row);
    };
    for (int y = 0; y < edge; y++) copy(edge, y);
    for (int y = below; y < pixels.height; y++) copy(below - 1, y);
}

}  // namespace

int ScaledSide(int side, float detail) {
    return std::max(1, int(std::lround(float(side) * detail)));
}

int SideWithEdge(int side, int edge) {
    return edge ? (side + 2 * edge + 3) / 4 * 4 : side;
}

PictureFile ReadPicture(const std::string& file, const PictureForm& form) {
    const std::optional<std::string> text = ReadFile(file);
    if (!text) return {};
    const auto* bytes = reinterpret_cast<const uint8_t*>(text->data());
    WebPDecoderConfig config;
    if (!WebPInitDecoderConfig(&config) || WebPGetFeatures(bytes, text->size(), &config.input)) return {};
    PictureFile picture = {
        {}, ScaledSide(config.input.width, form.detail), ScaledSide(config.input.height, form.detail)};
    Pixels pixels = {SideWithEdge(picture.width, form.edge), SideWithEdge(picture.height, form.edge), {}};
    pixels.bytes.resize(size_t(pixels.width) * size_t(pixels.height) * 4);
    const size_t start = size_t(form.edge * pixels.width + form.edge) * 4;
    config.options.use_scaling = form.detail != 1;
    config.options.scaled_width = picture.width;
    config.options.scaled_height = picture.height;
    config.output.colorspace = MODE_rgbA;  // premultiplied
    config.output.is_external_memory = 1;
    config.output.u.RGBA = {pixels.bytes.data() + start, pixels.width * 4, pixels.bytes.size() - start};
    if (WebPDecode(bytes, text->size(), &config)) return {};
    if (form.edge) RepeatEdge(pixels, picture, form.edge);
    std::vector<Pixels>& levels = picture.levels;
    levels.push_back(std::move(pixels));
    while (form.mipmaps && std::max(levels.back().width, levels.back().height) > 1) {
        levels.push_back(Half(levels.back()));
    }
    return picture;
}
