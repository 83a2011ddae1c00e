#include "engine/graphics/batching.h"

#include <algorithm>
#include <utility>

namespace {

// The outline shader can draw plain glyphs too, so a text and its outline share a draw call.
bool CanDraw(const Command& batch, const Command& quads) {
    return batch.texture == quads.texture &&
           (batch.program == quads.program || (batch.program == Program::Ring && quads.program == Program::Letters));
}

}  // namespace

DrawData Batching::Merge(const DrawData& frame) {
    if (frame.commands.size() > UINT16_MAX) return frame;
    _cell = {frame.screen.width / Columns, frame.screen.height / Rows};
    _topBatch.assign(Columns * Rows, 0);
    _firstOpen = 0;
    _batches.clear();
    _batchOfQuad.resize(frame.vertices.size() / 4);
    for (const Command& command : frame.commands) {
        const bool isDraw = command.kind == Command::Draw;
        const size_t barrier = isDraw ? 0 : AddBarrier(command);
        for (size_t quad = command.first; quad < command.first + command.count; quad++) {
            _batchOfQuad[quad] = isDraw ? AddQuad(&frame.vertices[quad * 4], command) : barrier;
        }
    }
    size_t first = 0;
    for (Command& batch : _batches) batch.first = std::exchange(first, first + std::exchange(batch.count, 0));
    _vertices.resize(frame.vertices.size());
    for (size_t quad = 0; quad < _batchOfQuad.size(); quad++) {
        Command& batch = _batches[_batchOfQuad[quad]];
        std::copy_n(&frame.vertices[quad * 4], 4, &_vertices[(batch.first + batch.count++) * 4]);
    }
    return {frame.screen, _vertices, _batches, frame.holes};
}

size_t Batching::AddBarrier(const Command& command) {
    _batches.push_back(command);
    _firstOpen = _batches.size();
    return _firstOpen - 1;
}

size_t Batching::AddQuad(const Vertex* quad, const Command& command) {
    const auto cellOf = [](float place, int cells) { return int(std::clamp(place, 0.f, float(cells - 1))); };
    const auto [minX, maxX] = std::minmax({quad[0].x, quad[1].x, quad[2].x, quad[3].x});
    const auto [minY, maxY] = std::minmax({quad[0].y, quad[1].y, quad[2].y, quad[3].y});
    const int left = cellOf(minX / _cell.width, Columns), width = cellOf(maxX / _cell.width, Columns) - left + 1;
    const int bottom = cellOf(minY / _cell.height, Rows), top = cellOf(maxY / _cell.height, Rows);

    uint16_t below = 0;
    for (int row = bottom; row <= top; row++) {
        const uint16_t* cells = &_topBatch[size_t(row * Columns + left)];
        for (int i = 0; i < width; i++) below = std::max(below, cells[i]);
    }
    size_t batch = std::max<size_t>(below, _firstOpen);
    while (batch < _batches.size() && !CanDraw(_batches[batch], command)) batch++;
    if (batch == _batches.size()) _batches.push_back({Command::Draw, command.program, command.texture, 0, 0, {}});
    _batches[batch].count++;
    for (int row = bottom; row <= top; row++) {
        std::fill_n(&_topBatch[size_t(row * Columns + left)], width, uint16_t(batch));
    }
    return batch;
}
