// Runtime texture atlas: pictures share the textures of its pages, to save draw calls. A slot is reserved at once; its
// pixels are uploaded once they are decoded.
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/atlas_page.h"
#include "engine/graphics/picture_decoder.h"

struct AtlasSlot {
    size_t page = 0;
    IntegerRectangle area;      // including the edge
    int width = 0, height = 0;  // excluding the edge
};

class TextureAtlas {
public:
    static constexpr int Edge = 2;  // pixels repeated around each picture against texture bleeding
    struct Options {
        std::string name;
        int width = 1024, height = 1024;
        bool mipmaps = true;
        bool powersOfTwo = false;  // round up a page's texture, which covers only the used area
    };

    explicit TextureAtlas(Options options);
    TextureAtlas(const TextureAtlas&) = delete;
    ~TextureAtlas();

    const Options& GetOptions() const { return _options; }
    size_t PageCount() const { return _pages.size(); }
    std::string PageName(size_t page) const;  // "RoomAtlas-2048*2048-0"

    // Adds a page if all are full. Null, with an error in the log, for a picture larger than a page.
    std::optional<AtlasSlot> InsertArea(int width, int height);
    void AddTexture(const AtlasSlot& slot, const DecodedPicture& picture, Renderer& renderer);
    void RemoveTexture(const AtlasSlot& slot);  // frees the slot for a picture of the same size
    void UnloadTexture(const AtlasSlot& slot);  // keeps the slot; the last one frees the page's texture
    // Frees all slots. Without `clearColor` the textures are kept briefly, in case the screen reopens at once.
    void Reset(bool clearColor);
    size_t BytesToMake(size_t page) const;  // texture size that the next upload allocates; 0 if it needn't grow
    Region RegionOf(const AtlasSlot& slot) const;
    int TextureOf(size_t page) const { return _pages[page].texture; }  // -1 while nothing is uploaded
    size_t TextureCount() const;

    // Uploads to a page are deferred from HoldBack until ApplyTexture.
    void HoldBack(size_t page) { _pages[page].isHeldBack = true; }
    void ApplyTexture(size_t page) { _pages[page].isHeldBack = false; }
    bool IsHeldBack(size_t page) const { return _pages[page].isHeldBack; }

    // These apply to all atlases.
    static size_t TextureBytes();
    static void RemoveUnusedTextures(Renderer& renderer);  // once a frame
    static void ForgetTextures();                          // after a GL context loss; slots are kept
    // For comparing frames: false gives each picture a texture of its own, also those on baked pages. Set it before the
    // first picture is used.
    static inline bool isSharing = true;

private:
    struct Page {
        DynamicAtlasPage areas;
        int usedWidth = 0, usedHeight = 0;        // the extent of all slots so far
        int texture = -1, width = 0, height = 0;  // created by the first upload
        std::vector<IntegerRectangle> toBlank;    // cleared before the next upload
        std::vector<IntegerRectangle> uploaded;
        bool isHeldBack = false;
        int emptyFrames = 0;
    };
    std::pair<int, int> NeededSize(const Page& page) const;
    void FitTexture(Page& page, Renderer& renderer) const;
    static void DropTexture(Page& page);
    static void ResetPage(Page& page, bool clearColor);

    const Options _options;
    std::vector<Page> _pages;
};
