// A hex grid cell in cube coordinates, with neighbour, ring, row and column traversal. Results may be off the board
// unless noted.
#pragma once
#include <cassert>
#include <cstdlib>
#include <string>
#include <vector>

struct Hex {
    int q = 0, r = 0, s = 0;  // r is the row, counted downwards

    constexpr Hex() = default;
    constexpr Hex(int q, int r, int s) : q(q), r(r), s(s) { assert(q + r + s == 0 && "q + r + s must be 0"); }
    constexpr bool operator==(const Hex&) const = default;
    constexpr Hex Add(const Hex& other) const { return {q + other.q, r + other.r, s + other.s}; }
    constexpr Hex Subtract(const Hex& other) const { return {q - other.q, r - other.r, s - other.s}; }
    constexpr Hex Scale(int times) const { return {q * times, r * times, s * times}; }

    static constexpr Hex Direction(int direction);  // 0 is right, then counter-clockwise
    static constexpr Hex Diagonal(int direction);   // two steps away, between Direction(i) and the next
    constexpr Hex Neighbor(int direction, int steps = 1) const { return Add(Direction(direction).Scale(steps)); }
    constexpr Hex DiagonalNeighbor(int direction, int steps = 1) const { return Add(Diagonal(direction).Scale(steps)); }
    // The direction that leads from `hex` to this cell; -1 when they don't touch.
    int GetNeighborDirec(const Hex& hex) const;
    int GetHexToOffset() const;  // the cell's index, -1 off the board

    constexpr int Length() const { return (std::abs(q) + std::abs(r) + std::abs(s)) / 2; }
    constexpr int Distance(const Hex& other) const { return Subtract(other).Length(); }

    // Rings start at the lower left and go counter-clockwise. The callback returns true to stop.
    template <class F>
    void ForeachRing(int radius, F&& visit) const;
    template <class F>
    void ForeachRing(F&& visit) const;  // the neighbours, in the order of their directions
    void GetHexRing(int radius, std::vector<Hex>& cells) const;
    std::vector<Hex> GetSpiralRing(int radius) const;  // the cell, then ring after ring

    // A column going up, rotated by `turn` times 60 degrees; its rows have one cell, two, one, two ...
    std::vector<Hex> GetUpColHexs(int rows, int turn) const;
    std::vector<Hex> GetShortColHexs(int reach) const;     // such a column centred on the cell, bottom to top
    std::vector<Hex> GetOneShortRowHexs(int reach) const;  // to both sides; on the board only
    // Whole rows of the board rotated by `turn` times 60 degrees: the cell's own, the one above, the one below, and so
    // on. On the board only.
    std::vector<Hex> GetRowHexs(int rows, int turn) const;

    std::string ToString() const;

    // Not called by the game
    constexpr Hex RotateLeft() const { return {-s, -q, -r}; }  // by 60 degrees about (0, 0, 0)
    constexpr Hex RotateRight() const { return {-r, -s, -q}; }
    std::vector<Hex> GetNeighborHex() const;  // on the board only
};

struct MeshPoint {
    int col = 0, row = 0;
    bool operator==(const MeshPoint&) const = default;
    std::string ToString() const;
};

constexpr Hex Hex::Direction(int direction) {
    constexpr Hex directions[] = {{1, 0, -1}, {1, -1, 0}, {0, -1, 1}, {-1, 0, 1}, {-1, 1, 0}, {0, 1, -1}};
    assert(direction >= 0 && direction < 6);
    return directions[direction];
}
constexpr Hex Hex::Diagonal(int direction) {
    return Direction(direction).Add(Direction((direction + 1) % 6));
}

template <class F>
void Hex::ForeachRing(int radius, F&& visit) const {
    if (radius < 1) return;
    Hex cell = Neighbor(4, radius);
    for (int side = 0; side < 6; side++) {
        for (int step = 0; step < radius; step++) {
            if (visit(cell)) return;
            cell = cell.Neighbor(side);
        }
    }
}
template <class F>
void Hex::ForeachRing(F&& visit) const {
    for (int direction = 0; direction < 6; direction++) {
        if (visit(Neighbor(direction))) return;
    }
}
