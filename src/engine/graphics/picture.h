// A picture by its key ("ui/btn-green", also with ".bytes"). Its size is known at once; its pixels are loaded in the
// background when it is first drawn, and until then nothing is drawn. Copies are cheap and mean the same picture.
#pragma once
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/delegate.h"
#include "engine/graphics/draw_list.h"

class Renderer;
class Value;
struct Pixels;
struct PictureEntry;

class Picture {
public:
    Picture() = default;
    Picture(std::string_view key);  // an unknown one is an error in the log, once, and drawn as a bright area
    Picture(const char* key) : Picture(std::string_view(key)) {}
    Picture(const std::string& key) : Picture(std::string_view(key)) {}
    static bool Exists(std::string_view key);

    // Made by code, of premultiplied pixels. They go with their last copy.
    static Picture Make(Pixels pixels);
    void Change(int x, int y, const Pixels& part);  // x and y from the upper left corner
    Picture Part(const Box& pixels) const;          // a picture of its own with the same pixels; y down
    void SetSlices(const Slices& slices);

    Picture(const Picture& other);
    Picture(Picture&& other) noexcept : _entry(std::exchange(other._entry, nullptr)) {}
    Picture& operator=(Picture other) noexcept {
        std::swap(_entry, other._entry);
        return *this;
    }
    ~Picture();

    explicit operator bool() const { return _entry; }
    bool operator==(const Picture& other) const { return _entry == other._entry; }
    const std::string& Key() const;  // "" for none and for those made by code
    const Slices& GetSlices() const;
    Size GetSize() const { return GetSlices().picture; }
    Region Use() const;  // what to draw now
    // Starts loading, for what will be shown soon. Calls back in a later frame, also when it can't be read.
    void Prepare(Action whenLoaded = {}) const;

private:
    explicit Picture(PictureEntry* entry);
    PictureEntry* _entry = nullptr;
};

bool ReadValue(const Value& from, Picture& to);

namespace Pictures {

const Picture& White();  // one pixel
// Before each drawing: sends what was decoded to the renderer, some megabytes at a time, and lets go of what was not
// drawn for long when memory gets scarce.
void Update(Renderer& renderer);
// Waits for all that was wanted. Answers whether there was something, so that drawing again would show more.
bool Finish(Renderer& renderer);
size_t TextureBytes();
// How large the pictures are read from now on: less than 1 for weak devices. They are drawn as large as ever.
void SetDetail(float detail);

}  // namespace Pictures
