// Occlusion culling: takes out of a frame what opaque pictures in front would cover, so fewer pixels are drawn.
#pragma once
#include <vector>

#include "engine/graphics/picture_parts.h"
#include "engine/graphics/renderer.h"

class Occlusion {
public:
    using FindParts = PictureParts (*)(const Region& shown);

    // The same picture with fewer pixels. Valid until the next call, and while the list stays as it is.
    DrawData Cull(const DrawList& list, FindParts findParts);

private:
    void AddQuad(const Vertex* quad, const Command& command, bool canCover, FindParts findParts);
    void FindUncovered(const Box& box);
    void AddCover(const Box& box);

    Size _screen;
    std::vector<Box> _covers, _pieces, _rest;  // in pixels
    std::vector<Vertex> _vertices;
    std::vector<Command> _commands;
};
