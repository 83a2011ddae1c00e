// Occlusion culling: removes geometry hidden behind opaque pictures, to reduce overdraw.
#pragma once
#include <vector>

#include "engine/graphics/renderer.h"

class Occlusion {
public:
    // Returns the same frame with less overdraw. Valid until the next call or a change of the list.
    DrawData Cull(const DrawList& list);

private:
    void AddQuad(const Vertex* quad, const Command& command, bool canCover);
    void FindUncovered(const Box& box);
    void AddCover(const Box& box);

    Size _screen;
    std::vector<Box> _covers, _pieces, _rest;  // in pixels
    std::vector<Vertex> _vertices;
    std::vector<Command> _commands;
};
