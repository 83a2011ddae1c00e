// Converts between a cell's index (row by row from the top left), its column and row, and its cube coordinates. Odd
// rows have one cell less and are shifted half a cell to the right.
#pragma once
#include <array>
#include <vector>

#include "board/grid/hex.h"

class ConvertCoord {
public:
    static constexpr int HexSize = 6;             // sides of a cell
    static constexpr float Radius = 0.49f;        // of a cell, in world units
    static constexpr float RowHeight = 0.84868f;  // between two rows
    static constexpr int LastCell = 9999;         // beyond any real level; damaged files may name others
    static int Columns() { return _columns; }     // of an even row: 11, on the rotating board 17
    static void SetColumns(int columns);          // global; set when a board is constructed

    static int HexToOffset(const Hex& hex);  // -1 off the board
    static Hex QoffsetToHex(int index);
    static MeshPoint OffsetToMeshPoint(int index, int columns = -1);  // -1: the current board's columns
    static int GetOffsetCoord(int col, int row);                      // -1 off the board
    static int GetColMaxOffset(int row);                              // the row's last cell
    static int Row(int index) { return QoffsetToHex(index).r; }
    static std::vector<Hex> GetHexsByRow(int row);
    static std::vector<Hex> GetHexsRowByDir(const Hex& hex, int direction);  // a line from `hex`; on the board only
    // Indexes of the six neighbours by direction; -1 for those off the board, and all -1 for a negative index.
    static std::array<int, HexSize> Neighbors(int index);

private:
    struct Cell {
        Hex hex;
        std::array<int, HexSize> neighbors;
    };
    static const Cell& At(int index);

    static int _columns;
    static std::vector<Cell>* _cells;  // cached per column count, grows on demand
};
