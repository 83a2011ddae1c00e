/*
 * Maps cells between index, column and row, and cube coordinates by arithmetic on pairs of rows,
 * since an even row and the odd row below it hold 2 * columns - 1 cells together. The active
 * column count is shared global state, so an index means something only together with it. Lookups
 * by index go through a table that grows on demand, while the way back to an index is computed.
 */
#include "board/grid/convert_coord.h"

#include <map>

int ConvertCoord::_columns = 11;
std::vector<ConvertCoord::Cell>* ConvertCoord::_cells = nullptr;

void ConvertCoord::SetColumns(int columns) {
    static std::map<int, std::vector<Cell>> known;
    _columns = columns;
    // Map entries stay where they are when others are added, so switching back to an earlier
    // column count finds its cells again.
    _cells = &known[columns];
}

int ConvertCoord::HexToOffset(const Hex& hex) {
    return GetOffsetCoord(hex.q + (hex.r >> 1), hex.r);
}

int ConvertCoord::GetOffsetCoord(int col, int row) {
    const int odd = row & 1;
    if (row < 0 || col < 0 || col >= _columns - odd) return -1;
    // With 11 columns, column 3 of row 5 is 2 * 21 + 11 + 3 = 56; OffsetToMeshPoint splits 56 into
    // pair 2 and rest 14, which gives column 3, row 5 again.
    return (row >> 1) * (2 * _columns - 1) + (odd ? _columns : 0) + col;
}

MeshPoint ConvertCoord::OffsetToMeshPoint(int index, int columns) {
    if (columns < 0) columns = _columns;
    const int pair = index / (2 * columns - 1), rest = index - pair * (2 * columns - 1);
    return rest < columns ? MeshPoint{rest, 2 * pair} : MeshPoint{rest - columns, 2 * pair + 1};
}

int ConvertCoord::GetColMaxOffset(int row) {
    return GetOffsetCoord(_columns - 1 - (row & 1), row);
}

Hex ConvertCoord::QoffsetToHex(int index) {
    // Negative indexes must not reach At, where the cast to size_t would make them huge; -1
    // becomes the off-board cell (-1,0,1) instead.
    if (index >= 0) return At(index).hex;
    const auto [col, row] = OffsetToMeshPoint(index);
    const int q = col - (row >> 1);
    return {q, row, -q - row};
}

std::vector<Hex> ConvertCoord::GetHexsByRow(int row) {
    return GetHexsRowByDir(QoffsetToHex(GetOffsetCoord(0, row)), 0);
}

std::vector<Hex> ConvertCoord::GetHexsRowByDir(const Hex& hex, int direction) {
    std::vector<Hex> cells;
    for (int step = 0; step < _columns; step++) {
        // Cells off the board are skipped and don't end the line, so it may also start outside.
        if (const Hex cell = hex.Neighbor(direction, step); HexToOffset(cell) >= 0) cells.push_back(cell);
    }
    return cells;
}

std::array<int, ConvertCoord::HexSize> ConvertCoord::Neighbors(int index) {
    if (index < 0) return {-1, -1, -1, -1, -1, -1};
    return At(index).neighbors;
}

const ConvertCoord::Cell& ConvertCoord::At(int index) {
    if (!_cells) SetColumns(_columns);
    // Cells are appended in index order. Their neighbours are computed without the table, so they
    // may name cells not in it yet. Growth can move the cells, so callers copy what they need from
    // the returned reference.
    while (size_t(index) >= _cells->size()) {
        const auto [col, row] = OffsetToMeshPoint(int(_cells->size()));
        const int q = col - (row >> 1);
        Cell cell{{q, row, -q - row}, {}};
        for (int direction = 0; direction < HexSize; direction++) {
            cell.neighbors[size_t(direction)] = HexToOffset(cell.hex.Neighbor(direction));
        }
        _cells->push_back(cell);
    }
    return (*_cells)[size_t(index)];
}
