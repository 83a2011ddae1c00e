#include "engine/graphics/picture_decoder.h"

#include <webp/decode.h>

#include <algorithm>
#include <utility>

#include "engine/platform/files.h"

namespace {

std::vector<Pixels> Decode(const std::string& file) {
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
    return levels;
}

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

void PictureDecoder::Add(void* owner, std::string file, bool mipmaps) {
    const std::lock_guard lock(_mutex);
    if (!_thread.joinable()) {
        _ends = false;
        _thread = std::thread([this] { Work(); });
    }
    _jobs.push_back({owner, std::move(file), mipmaps, {}});
    _changed.notify_all();
}

std::vector<DecodedPicture> PictureDecoder::Take(bool wait) {
    std::unique_lock lock(_mutex);
    if (wait) _changed.wait(lock, [this] { return !_done.empty() || (_jobs.empty() && !_busy); });
    return std::exchange(_done, {});
}

void PictureDecoder::Stop() {
    {
        const std::lock_guard lock(_mutex);
        _ends = true;
        _jobs.clear();
        _changed.notify_all();
    }
    if (_thread.joinable()) _thread.join();
    _done.clear();
}

void PictureDecoder::Work() {
    std::unique_lock lock(_mutex);
    while (true) {
        _changed.wait(lock, [this] { return _ends || !_jobs.empty(); });
        if (_ends) return;
        DecodedPicture job = std::move(_jobs.front());
        _jobs.pop_front();
        _busy = true;
        lock.unlock();
        std::vector<Pixels>& levels = job.levels = Decode(job.file);
        while (job.mipmaps && !levels.empty() && std::max(levels.back().width, levels.back().height) > 1) {
            levels.push_back(Half(levels.back()));
        }
        lock.lock();
        _busy = false;
        _done.push_back(std::move(job));
        _changed.notify_all();
    }
}
