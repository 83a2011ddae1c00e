#include "engine/graphics/picture_file.h"

#include <webp/decode.h>

#include <algorithm>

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

}  // namespace

std::vector<Pixels> ReadPicture(const std::string& file, bool mipmaps) {
    const std::optional<std::string> text = ReadFile(file);
    if (!text) return {};
    const auto* bytes = reinterpret_cast<const uint8_t*>(text->data());
    WebPDecoderConfig config;
    if (!WebPInitDecoderConfig(&config) || WebPGetFeatures(bytes, text->size(), &config.input)) return {};
    Pixels pixels = {config.input.width, config.input.height, {}};
    pixels.bytes.resize(size_t(pixels.width) * size_t(pixels.height) * 4);
    config.output.colorspace = MODE_rgbA;  // premultiplied
    config.output.is_external_memory = 1;
    config.output.u.RGBA = {pixels.bytes.data(), pixels.width * 4, pixels.bytes.size()};
    if (WebPDecode(bytes, text->size(), &config)) return {};
    std::vector<Pixels> levels;
    levels.push_back(std::move(pixels));
    while (mipmaps && std::max(levels.back().width, levels.back().height) > 1) levels.push_back(Half(levels.back()));
    return levels;
}
