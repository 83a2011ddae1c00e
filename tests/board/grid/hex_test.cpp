/*
 * Checks the arithmetic of the hex grid: a cell's running index, its cube coordinates and its
 * column and row must convert into one another, the edges must cut neighbours off, and walks must
 * visit cells in a fixed order. The column count is static state in ConvertCoord that the
 * conversions depend on. The fixture therefore sets it to 11 before and after each test, which
 * lets two tests switch to 17 without putting it back.
 */
#include "board/grid/hex.h"

#include <gtest/gtest.h>

#include "board/grid/convert_coord.h"

namespace {

std::string Names(const std::vector<Hex>& cells) {
    std::string names;
    for (const Hex& cell : cells) names += cell.ToString();
    return names;
}
std::vector<int> Indexes(const std::vector<Hex>& cells) {
    std::vector<int> indexes;
    for (const Hex& cell : cells) indexes.push_back(cell.GetHexToOffset());
    return indexes;
}

class Grid : public testing::Test {
    void SetUp() override { ConvertCoord::SetColumns(11); }
    void TearDown() override { ConvertCoord::SetColumns(11); }
};

TEST_F(Grid, CoordinateConversionsAgree) {
    for (int columns : {11, 17}) {
        ConvertCoord::SetColumns(columns);
        for (int index = 0; index < 300; index++) {
            const Hex hex = ConvertCoord::QoffsetToHex(index);
            const MeshPoint point = ConvertCoord::OffsetToMeshPoint(index);
            EXPECT_EQ(hex.GetHexToOffset(), index);
            EXPECT_EQ(ConvertCoord::GetOffsetCoord(point.col, point.row), index);
            for (int direction = 0; direction < 6; direction++) {
                // The answer is the direction that leads from the argument to the cell asked, so
                // neighbour and origin mustn't be swapped.
                EXPECT_EQ(hex.Neighbor(direction).GetNeighborDirec(hex), direction);
                EXPECT_EQ(ConvertCoord::Neighbors(index)[size_t(direction)], hex.Neighbor(direction).GetHexToOffset());
            }
        }
    }
}

TEST_F(Grid, EdgesOfTheBoard) {
    // Rows alternate between 11 and 10 cells: row 0 holds 0 to 10, row 1 holds 11 to 20, so 21
    // opens row 2.
    EXPECT_EQ(ConvertCoord::QoffsetToHex(21), Hex(-1, 2, -1));
    EXPECT_EQ(Hex(10, 1, -11).GetHexToOffset(), -1);  // odd rows are shorter
    EXPECT_EQ(ConvertCoord::QoffsetToHex(-1).GetHexToOffset(), -1);
    EXPECT_EQ(ConvertCoord::Neighbors(-1)[0], -1);  // -1 has no neighbours, although cell 0 is to its right
    EXPECT_EQ(ConvertCoord::GetColMaxOffset(1), 20);
    EXPECT_EQ(ConvertCoord::OffsetToMeshPoint(21, 11), (MeshPoint{0, 2}));
    // A cell at the left edge keeps three neighbours: right, upper right and lower right. Those
    // off the board are left out, not given as -1.
    EXPECT_EQ(Indexes(ConvertCoord::QoffsetToHex(21).GetNeighborHex()), (std::vector{22, 11, 32}));
}

TEST_F(Grid, WalksKeepTheirOrder) {
    const Hex cell(5, 4, -9);
    std::vector<Hex> ring;
    cell.GetHexRing(1, ring);
    // The ring starts at the lower left and runs counter-clockwise.
    EXPECT_EQ(Names(ring), "(4,5,-9)(5,5,-10)(6,4,-10)(6,3,-9)(5,3,-8)(4,4,-8)");
    // 1 + 6 + 12 cells.
    EXPECT_EQ(cell.GetSpiralRing(2).size(), 19u);
    // Three rows upwards take one cell, then the two above it, then the one straight above the
    // start.
    EXPECT_EQ(Names(cell.GetUpColHexs(3, 0)), "(5,4,-9)(6,3,-9)(5,3,-8)(6,2,-8)");
    EXPECT_EQ(Names(cell.GetShortColHexs(1)), "(4,5,-9)(5,5,-10)(5,4,-9)(6,3,-9)(5,3,-8)");
    EXPECT_EQ(Indexes(ConvertCoord::QoffsetToHex(11).GetOneShortRowHexs(2)), (std::vector{11, 12, 13}));
    // Rows 0 and 1 give 11 + 10 cells.
    const std::vector<int> rows = Indexes(ConvertCoord::QoffsetToHex(3).GetRowHexs(3, 0));
    EXPECT_EQ(rows.size(), 21u);  // there is no row above
    EXPECT_EQ(rows.front(), 0);
    int calls = 0;
    // A callback that returns true ends the walk, here at the third of twelve cells.
    cell.ForeachRing(2, [&](const Hex&) { return ++calls == 3; });
    EXPECT_EQ(calls, 3);
}

// A row of the turned board is a slanted line of the grid, and the one above it lies to its left.
TEST_F(Grid, RowsOfATurnedBoard) {
    ConvertCoord::SetColumns(17);
    const Hex center = ConvertCoord::QoffsetToHex(ConvertCoord::GetOffsetCoord(8, 8));
    for (int turn : {1, 2, 4, 5}) {
        const std::vector<Hex> own = center.GetRowHexs(1, turn), both = center.GetRowHexs(2, turn);
        for (size_t i = 1; i < own.size(); i++) EXPECT_EQ(own[i].GetNeighborDirec(own[i - 1]), turn);
        EXPECT_NE(std::find(own.begin(), own.end(), center), own.end());
        const Hex above = center.Neighbor((turn + 1) % 6);
        // The search skips as many cells as the own row has, so the cell above must come from the
        // second row.
        EXPECT_NE(std::find(both.begin() + int(own.size()), both.end(), above), both.end());
    }
}

}  // namespace
