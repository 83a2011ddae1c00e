// Handle to a texture or atlas region, by key ("ui/btn-green", also with ".bytes"). Its size is known at once; its
// pixels load in the background when it is first drawn, and until then nothing is drawn. Copies are cheap.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/delegate.h"
#include "engine/graphics/draw_list.h"

class TextureAtlas;
class Value;
struct AtlasSlot;
struct Pixels;
struct PictureEntry;

class Picture {
public:
    Picture() = default;
    Picture(std::string_view key);  // an unknown key logs one error and is drawn in magenta
    Picture(const char* key) : Picture(std::string_view(key)) {}
    Picture(const std::string& key) : Picture(std::string_view(key)) {}
    static bool Exists(std::string_view key);
    static Picture Make(Pixels pixels);  // premultiplied pixels; freed with the last copy

    Picture(const Picture& other);
    Picture(Picture&& other) noexcept : _entry(std::exchange(other._entry, nullptr)) {}
    Picture& operator=(Picture other) noexcept {
        std::swap(_entry, other._entry);
        return *this;
    }
    ~Picture();

    explicit operator bool() const { return _entry; }
    bool operator==(const Picture& other) const { return _entry == other._entry; }
    const std::string& Key() const;  // "" for null and for generated pictures
    const Slices& GetSlices() const;
    Size GetSize() const { return GetSlices().picture; }
    Region Use() const;  // the region to draw in this frame; starts loading if needed
    // Preloads it. The callback runs in a later frame, also if the file can't be read.
    void Prepare(Action whenLoaded = {}) const;
    void Decode() const;                   // blocking; does nothing if already decoded
    bool IsLoaded() const;                 // it has a texture
    void LimitDetail(float detail) const;  // caps the decode scale of later loads
    // Frees its texture, unless it is held or still drawn. It reloads when next drawn.
    void Unload() const;

    // Returns a picture with the same key and size in the atlas, decoded at `scale` at most. A picture on a baked page
    // stays there. Null if it is larger than a page.
    Picture PlaceOn(TextureAtlas& atlas, float scale) const;
    const AtlasSlot* Slot() const;  // null unless PlaceOn made it
    // Call before its slot is freed. Remaining copies then draw the picture from outside the atlas.
    void LeaveAtlas() const;

private:
    friend class PictureHold;
    explicit Picture(PictureEntry* entry);
    PictureEntry* _entry = nullptr;
};

bool ReadValue(const Value& from, Picture& to);

// Keeps a picture loaded. Releasing the last hold unloads it.
class PictureHold {
public:
    // Soft: evicted while memory is low and the picture isn't drawn; reloaded when there is enough memory again.
    enum Kind { Firm, Soft };
    PictureHold() = default;
    explicit PictureHold(std::string_view key, Kind kind = Firm);
    PictureHold(PictureHold&& other) noexcept : _picture(std::move(other._picture)), _kind(other._kind) {}
    PictureHold& operator=(PictureHold other) noexcept {
        std::swap(_picture, other._picture);
        std::swap(_kind, other._kind);
        return *this;
    }
    ~PictureHold();
    const Picture& Get() const { return _picture; }

private:
    Picture _picture;
    Kind _kind = Firm;
};

namespace Pictures {

const Picture& White();  // one pixel
std::vector<Picture> InFolder(std::string_view folder);
bool IsLoading();  // a requested picture can't be drawn yet
// Unloads every large picture at a scene change, except those held, or drawn or prepared meanwhile. Small ones go too
// if they have become many.
void UnloadLarge();
size_t TextureBytes();
// Decode scale of later loads: below 1 on low-end devices. The drawn size doesn't change.
void SetDetail(float detail);

}  // namespace Pictures
