// Reads picture files; from any thread.
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/picture_parts.h"
#include "engine/graphics/renderer.h"

struct PictureForm {
    bool mipmaps = false;  // smaller ones follow down to a pixel, each half as large as the one before
    int edge = 0;          // its outermost pixels are repeated so often, and on until both sides divide by 4
    bool trims = false;    // clear margins are left out; only without mipmaps and edge
    float detail = 1;      // how large it is read
    std::vector<Region> areas = {Region()};  // in which to look for opaque parts: on a page, those of its pictures
};

struct PictureFile {
    std::vector<Pixels> levels;         // none when the file can't be read
    int width = 0, height = 0;          // without the edge
    Region whole;                       // the picture in the first level; reaches beyond it where margins were trimmed
    std::vector<OpaqueRegions> opaque;  // for each of the form's areas, in shares of the picture
};
int ScaledSide(int side, float detail);
int SideWithEdge(int side, int edge);
PictureFile ReadPicture(const std::string& file, const PictureForm& form);
