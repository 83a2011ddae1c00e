#include "engine/graphics/texture_atlas.h"

#include <algorithm>
#include <bit>
#include <utility>

#include "engine/base/log.h"

namespace {

constexpr int GrowStep = 128;
constexpr int FramesToKeepEmpty = 30;
constexpr int UploadedLevels = 8;  // down to 1/GrowStep, where a slot can't yet round past its texture

std::vector<TextureAtlas*>& All() {
    static auto& all = *new std::vector<TextureAtlas*>;
    return all;
}
std::vector<int>& DroppedTextures() {
    static auto& dropped = *new std::vector<int>;
    return dropped;
}

}  // namespace

TextureAtlas::TextureAtlas(Options options) : _options(std::move(options)) {
    _pages.push_back({{_options.width, _options.height}});
    All().push_back(this);
}

TextureAtlas::~TextureAtlas() {
    Reset(true);
    std::erase(All(), this);
}

std::string TextureAtlas::PageName(size_t page) const {
    return fmt::format("{}-{}*{}-{}", _options.name, _options.width, _options.height, page);
}

std::optional<AtlasSlot> TextureAtlas::InsertArea(int width, int height) {
    const int outerWidth = SideWithEdge(width, Edge), outerHeight = SideWithEdge(height, Edge);
    if (outerWidth > _options.width || outerHeight > _options.height) {
        LogError("To Large Texture for atlas {}", PageName(0));
        return {};
    }
    for (size_t number = 0;; number++) {
        if (number == _pages.size()) _pages.push_back({{_options.width, _options.height}});
        Page& page = _pages[number];
        if (!isSharing && !page.areas.IsEmpty()) continue;
        const std::optional<IntegerRectangle> area = page.areas.InsertArea(outerWidth, outerHeight);
        if (!area) continue;
        page.usedWidth = std::max(page.usedWidth, area->Right());
        page.usedHeight = std::max(page.usedHeight, area->Top());
        return AtlasSlot{number, *area, width, height};
    }
}

std::pair<int, int> TextureAtlas::NeededSize(const Page& page) const {
    const auto fit = [this](int used, int most) {
        const int side = (used + GrowStep - 1) / GrowStep * GrowStep;
        return std::min(most, _options.powersOfTwo ? int(std::bit_ceil(unsigned(side))) : side);
    };
    return {std::max(page.width, fit(page.usedWidth, _options.width)),
            std::max(page.height, fit(page.usedHeight, _options.height))};
}

size_t TextureAtlas::BytesToMake(size_t number) const {
    const Page& page = _pages[number];
    const auto [width, height] = NeededSize(page);
    return width == page.width && height == page.height ? 0 : size_t(width * height) * 4;
}

void TextureAtlas::FitTexture(Page& page, Renderer& renderer) const {
    const auto [width, height] = NeededSize(page);
    if (width == page.width && height == page.height) return;
    const bool mipmaps = _options.mipmaps && (_options.powersOfTwo || renderer.SupportsNpotMipmaps());
    page.texture = renderer.GrowTexture(page.texture, page.width, page.height, width, height, mipmaps);
    page.width = width;
    page.height = height;
}

void TextureAtlas::AddTexture(const AtlasSlot& slot, const DecodedPicture& picture, Renderer& renderer) {
    Page& page = _pages[slot.page];
    FitTexture(page, renderer);
    page.uploaded.push_back(slot.area);
    std::erase(page.toBlank, slot.area);
    const int levels = std::min(int(picture.levels.size()), UploadedLevels);
    const auto upload = [&](const IntegerRectangle& area, int level, const uint8_t* pixels) {
        renderer.SetPixels(page.texture, level, area.x >> level, area.y >> level, std::max(1, area.width >> level),
                           std::max(1, area.height >> level), pixels);
    };
    for (const IntegerRectangle& area : std::exchange(page.toBlank, {})) {
        const std::vector<uint8_t> blank(size_t(area.width * area.height) * 4);
        for (int level = 0; level < levels; level++) upload(area, level, blank.data());
    }
    for (int level = 0; level < levels; level++) upload(slot.area, level, picture.levels[size_t(level)].bytes.data());
}

void TextureAtlas::RemoveTexture(const AtlasSlot& slot) {
    Page& page = _pages[slot.page];
    page.areas.RemoveArea(slot.area);
    if (std::erase(page.uploaded, slot.area)) page.toBlank.push_back(slot.area);
    if (page.areas.IsEmpty()) ResetPage(page, false);
}

void TextureAtlas::UnloadTexture(const AtlasSlot& slot) {
    Page& page = _pages[slot.page];
    if (std::erase(page.uploaded, slot.area) && page.uploaded.empty()) DropTexture(page);
}

void TextureAtlas::DropTexture(Page& page) {
    if (page.texture >= 0) DroppedTextures().push_back(std::exchange(page.texture, -1));
    page.toBlank.clear();
    page.uploaded.clear();
    page.width = page.height = 0;
}

void TextureAtlas::ResetPage(Page& page, bool clearColor) {
    if (clearColor) DropTexture(page);
    for (const IntegerRectangle& area : std::exchange(page.uploaded, {})) page.toBlank.push_back(area);
    page.areas.ResetPage();
    page.usedWidth = page.usedHeight = 0;
    page.isHeldBack = false;
}

void TextureAtlas::Reset(bool clearColor) {
    for (Page& page : _pages) ResetPage(page, clearColor);
}

Region TextureAtlas::RegionOf(const AtlasSlot& slot) const {
    const Page& page = _pages[slot.page];
    const auto width = float(page.width), height = float(page.height);
    const auto left = float(slot.area.x + Edge), top = float(slot.area.y + Edge);
    return {page.texture, left / width, top / height, (left + float(slot.width)) / width,
            (top + float(slot.height)) / height};
}

size_t TextureAtlas::TextureCount() const {
    return size_t(std::ranges::count_if(_pages, [](const Page& page) { return page.texture >= 0; }));
}

size_t TextureAtlas::TextureBytes() {
    size_t bytes = 0;
    for (const TextureAtlas* atlas : All()) {
        for (const Page& page : atlas->_pages) {
            bytes += size_t(page.width * page.height) * (atlas->_options.mipmaps ? 16 : 12) / 3;
        }
    }
    return bytes;
}

void TextureAtlas::RemoveUnusedTextures(Renderer& renderer) {
    for (TextureAtlas* atlas : All()) {
        for (Page& page : atlas->_pages) {
            page.emptyFrames = page.texture >= 0 && page.uploaded.empty() ? page.emptyFrames + 1 : 0;
            if (page.emptyFrames > FramesToKeepEmpty) DropTexture(page);
        }
    }
    for (int texture : std::exchange(DroppedTextures(), {})) renderer.RemoveTexture(texture);
}

void TextureAtlas::ForgetTextures() {
    for (TextureAtlas* atlas : All()) {
        for (Page& page : atlas->_pages) DropTexture(page);
    }
    DroppedTextures().clear();
}
