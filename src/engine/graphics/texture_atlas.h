// An atlas: pictures share the textures of its pages, so that what is shown together takes few draw calls.
// A place is reserved at once; the pixels follow when they have been decoded.
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/atlas_page.h"
#include "engine/graphics/picture_file.h"

struct AtlasSlot {
    size_t page = 0;
    IntegerRectangle area;      // with the picture's edge
    int width = 0, height = 0;  // without it
};

class TextureAtlas {
public:
    static constexpr int Edge = 2;  // pixels repeated around each picture, so that filtering takes in no neighbour
    struct Options {
        std::string name;
        int width = 1024, height = 1024;
        bool mipmaps = true;
        bool powersOfTwo = false;  // for the sides of a page's texture, which covers only the part in use
    };

    explicit TextureAtlas(Options options);
    TextureAtlas(const TextureAtlas&) = delete;
    ~TextureAtlas();

    const Options& GetOptions() const { return _options; }
    size_t PageCount() const { return _pages.size(); }
    std::string PageName(size_t page) const;  // "RoomAtlas-2048*2048-0"

    // Adds a page if none has room. Null, with errors in the log, for a picture that is larger than a page.
    std::optional<AtlasSlot> InsertArea(int width, int height);
    void AddTexture(const AtlasSlot& place, const PictureFile& picture, Renderer& renderer);
    void RemoveTexture(const AtlasSlot& place);  // blanks it; a picture of the same size can take the place
    void UnloadTexture(const AtlasSlot& place);  // keeps the place; the last one frees the page's texture
    // Frees all places. Without `clearColor` the textures stay for a moment, for a screen that comes back at once.
    void Reset(bool clearColor);
    size_t BytesToMake(size_t page) const;  // of the texture that its next upload makes; 0 when it needn't grow
    Region RegionOf(const AtlasSlot& place) const;

    // Decoded pictures wait while their page is held back.
    void HoldBack(size_t page) { _pages[page].isHeldBack = true; }
    void ApplyTexture(size_t page) { _pages[page].isHeldBack = false; }
    bool IsHeldBack(size_t page) const { return _pages[page].isHeldBack; }

    // Of all atlases.
    static size_t TextureBytes();
    static void RemoveUnusedTextures(Renderer& renderer);  // once a frame
    static void ForgetTextures();                          // the device has lost them; places stay

private:
    struct Page {
        DynamicAtlasPage areas;
        int usedWidth = 0, usedHeight = 0;        // the extent of all places so far
        int texture = -1, width = 0, height = 0;  // made with the first upload
        std::vector<IntegerRectangle> toBlank;    // before the next upload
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
