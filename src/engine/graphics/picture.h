// A picture by its key ("ui/btn-green", also with ".bytes"). Its size is known at once; its pixels are loaded in the
// background when it is first drawn, and until then nothing is drawn. Copies are cheap and mean the same picture.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/delegate.h"
#include "engine/graphics/draw_list.h"

class Renderer;
class TextureAtlas;
class Value;
struct AtlasSlot;
struct Pixels;
struct PictureEntry;

class Picture {
public:
    Picture() = default;
    Picture(std::string_view key);  // an unknown one is an error in the log, once, and drawn as a bright area
    Picture(const char* key) : Picture(std::string_view(key)) {}
    Picture(const std::string& key) : Picture(std::string_view(key)) {}
    static bool Exists(std::string_view key);
    static Picture Make(Pixels pixels);  // of premultiplied pixels, which are freed with the last copy

    Picture(const Picture& other);
    Picture(Picture&& other) noexcept : _entry(std::exchange(other._entry, nullptr)) {}
    Picture& operator=(Picture other) noexcept {
        std::swap(_entry, other._entry);
        return *this;
    }
    ~Picture();

    explicit operator bool() const { return _entry; }
    bool operator==(const Picture& other) const { return _entry == other._entry; }
    const std::string& Key() const;  // "" for null and for those made by code
    const Slices& GetSlices() const;
    Size GetSize() const { return GetSlices().picture; }
    Region Use() const;  // what to draw now
    // Starts loading, for what will be shown soon. Calls back in a later frame, also when it can't be read.
    void Prepare(Action whenLoaded = {}) const;
    void Decode() const;                   // at once, holding up the frame, unless its pixels are there
    bool IsLoaded() const;                 // it has a texture
    void LimitDetail(float detail) const;  // from now on it is read at most so large
    // Frees its texture, unless somebody holds it or still draws it. It is loaded again when it is next drawn.
    void Unload() const;

    // A picture with the same key and size that lies in an atlas, decoded at `scale` at most. One that lies on a baked
    // page stays there. Null if it is larger than a page.
    Picture PlaceOn(TextureAtlas& atlas, float scale) const;
    const AtlasSlot* Slot() const;  // null unless PlaceOn made it
    // Call before its place is freed. Whoever still shows it then draws the plain picture.
    void LeaveAtlas() const;

private:
    friend class PictureHold;
    explicit Picture(PictureEntry* entry);
    PictureEntry* _entry = nullptr;
};

bool ReadValue(const Value& from, Picture& to);

// Keeps a picture loaded. The last hold unloads it.
class PictureHold {
public:
    // Soft: while memory is scarce and the picture isn't drawn it is unloaded, and it returns when there is room again.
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
// Before each drawing: uploads what was decoded, some megabytes at a time, and frees what was unloaded or, when memory
// gets scarce, not drawn for long.
void Update(Renderer& renderer);
// Waits for all that was wanted. Answers whether there was something, so that drawing again would show more.
bool Finish(Renderer& renderer);
bool IsLoading();  // something that was asked for can't be drawn yet
// Unloads every large picture, for a change of scenes. What is held, drawn or prepared meanwhile stays.
void UnloadLarge();
size_t TextureBytes();
// How large the pictures are read from now on: less than 1 for weak devices. They are drawn as large as ever.
void SetDetail(float detail);

}  // namespace Pictures
