// Draw call batching: a quad joins an earlier call with its texture and program, unless it overlaps something that is
// drawn in between. The picture stays the same.
#pragma once
#include <vector>

#include "engine/graphics/renderer.h"

class Batching {
public:
    DrawData Merge(const DrawData& frame);  // valid until the next call or a change of the frame's holes

private:
    size_t AddQuad(const Vertex* quad, const Command& command);  // returns its batch index
    size_t AddBarrier(const Command& command);

    static constexpr int Columns = 96, Rows = 160;
    Size _cell;
    std::vector<uint16_t> _topBatch;  // for each cell of the screen, the last batch that draws in it
    size_t _firstOpen = 0;            // no quad moves across the border of an opacity group
    std::vector<size_t> _batchOfQuad;
    std::vector<Command> _batches;
    std::vector<Vertex> _vertices;
};
