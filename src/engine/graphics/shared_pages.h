// Small pictures share textures in the order in which they come, so that what is shown together is drawn in few calls.
#pragma once
#include <vector>

#include "engine/graphics/atlas_page.h"
#include "engine/graphics/picture_file.h"

class SharedPages {
public:
    static constexpr int Side = 1024, LargestPicture = 256;
    static constexpr int Edge = 2;  // that the pictures come with
    struct Place {
        size_t page = 0;
        IntegerRectangle area;
        Region region;  // what the picture fills without its edge
    };

    Place Add(const PictureFile& picture, Renderer& renderer);
    void Remove(const Place& place, Renderer& renderer);
    void Forget() { _pages.clear(); }  // the device took them away
    size_t Bytes() const;

private:
    struct Page {
        DynamicAtlasPage areas{Side, Side};
        int texture = -1;  // while it holds pictures
    };
    std::vector<Page> _pages;
};
