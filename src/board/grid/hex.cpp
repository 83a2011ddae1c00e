/*
 * Collects groups of cells around a cell by adding multiples of the six directions and their
 * diagonals. The geometry itself knows no borders; where a result must lie on the board, each cell
 * is converted to an index and dropped if that is negative. That check depends on the column count
 * currently set in ConvertCoord.
 */
#include "board/grid/hex.h"

#include <fmt/core.h>

#include "board/grid/convert_coord.h"

int Hex::GetNeighborDirec(const Hex& hex) const {
    for (int direction = 0; direction < 6; direction++) {
        if (hex.Neighbor(direction) == *this) return direction;
    }
    return -1;
}

std::vector<Hex> Hex::GetNeighborHex() const {
    std::vector<Hex> cells;
    ForeachRing([&](const Hex& cell) {
        if (cell.GetHexToOffset() >= 0) cells.push_back(cell);
        // False keeps the traversal going; true would end it after this neighbour.
        return false;
    });
    return cells;
}

int Hex::GetHexToOffset() const {
    return ConvertCoord::HexToOffset(*this);
}

void Hex::GetHexRing(int radius, std::vector<Hex>& cells) const {
    ForeachRing(radius, [&](const Hex& cell) {
        cells.push_back(cell);
        return false;
    });
}

std::vector<Hex> Hex::GetSpiralRing(int radius) const {
    std::vector<Hex> cells{*this};
    // One cell plus 6 per ring step: radius 2 gives 1 + 6 + 12 = 19.
    cells.reserve(size_t(1 + 3 * radius * (radius + 1)));
    for (int ring = 1; ring <= radius; ring++) GetHexRing(ring, cells);
    return cells;
}

std::vector<Hex> Hex::GetUpColHexs(int rows, int turn) const {
    const int right = (turn + 1) % 6, left = (turn + 2) % 6;
    std::vector<Hex> cells;
    for (int row = 0; row < rows; row++) {
        // A diagonal step climbs two rows, so it leads to each single cell, and the pairs lie one
        // step to either side above it. Three rows with turn 0 give the cell, its upper right and
        // upper left neighbours, and the cell two rows up.
        const Hex base = DiagonalNeighbor(right, row / 2);
        if (row % 2 == 0) {
            cells.push_back(base);
        } else {
            cells.push_back(base.Neighbor(right));
            cells.push_back(base.Neighbor(left));
        }
    }
    return cells;
}

std::vector<Hex> Hex::GetShortColHexs(int reach) const {
    std::vector<Hex> cells;
    for (int row = -reach; row <= reach; row++) {
        // Division rounds towards zero, so below the centre the base is the single cell nearer to
        // it, and the pair is reached by stepping backwards. Row -3 uses the base two rows down
        // and goes one further; a reach of 2 gives 1 + 2 + 1 + 2 + 1 = 7 cells.
        const Hex base = DiagonalNeighbor(1, row / 2);
        if (row % 2 == 0) {
            cells.push_back(base);
        } else {
            cells.push_back(base.Neighbor(1, row < 0 ? -1 : 1));
            cells.push_back(base.Neighbor(2, row < 0 ? -1 : 1));
        }
    }
    return cells;
}

std::vector<Hex> Hex::GetOneShortRowHexs(int reach) const {
    std::vector<Hex> cells;
    const auto add = [&](const Hex& cell) {
        if (cell.GetHexToOffset() >= 0) cells.push_back(cell);
    };
    add(*this);
    // Works outwards, right before left, so the cells come in order of distance.
    for (int step = 1; step <= reach; step++) {
        add(Neighbor(0, step));
        add(Neighbor(3, step));
    }
    return cells;
}

std::vector<Hex> Hex::GetRowHexs(int rows, int turn) const {
    std::vector<Hex> cells;
    for (int i = 0; i < rows; i++) {
        // Gives 0, -1, 1, -2, 2 for i from 0 to 4; negative is above.
        const int below = i % 2 == 0 ? i / 2 : -(i + 1) / 2;
        if (turn % 3 == 0) {
            // GetHexsByRow would turn a row above the board into index -1 and then walk along row
            // 0.
            if (r + below < 0) continue;
            const std::vector<Hex> row = ConvertCoord::GetHexsByRow(r + below);
            cells.insert(cells.end(), row.begin(), row.end());
        } else {
            // Tilted rows are found by stepping sideways to a cell of the row, then walking along
            // it both ways. The turn serves as a direction here, so it must be from 0 to 5.
            const Hex middle = Neighbor((turn + 1) % 6, -below);
            for (int step = -ConvertCoord::Columns(); step <= ConvertCoord::Columns(); step++) {
                const Hex cell = middle.Neighbor(turn, step);
                if (cell.GetHexToOffset() >= 0) cells.push_back(cell);
            }
        }
    }
    return cells;
}

std::string Hex::ToString() const {
    return fmt::format("({},{},{})", q, r, s);
}

std::string MeshPoint::ToString() const {
    return fmt::format("({},{})", col, row);
}
