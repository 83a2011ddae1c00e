// Grid layout of the rotating board: 17 columns, and one block of rows per flower. Even flowers have 17 rows, odd ones
// 19, so that every centre is in an even row.
#pragma once
#include "board/grid/convert_coord.h"
#include "engine/base/geometry.h"

namespace FlowerLayout {

constexpr int FlowerId = 28;  // config id of a flower's centre
constexpr int Columns = 17;
constexpr int Reach = 8;  // rows and columns from a centre to the border
constexpr int RowsPerFlower = 18, EvenFlowerRows = 17;

inline int FlowerOf(int index) {
    const int row = ConvertCoord::OffsetToMeshPoint(index, Columns).row;
    return row / (2 * RowsPerFlower) * 2 + (row % (2 * RowsPerFlower) >= EvenFlowerRows);
}
constexpr MeshPoint MiddlePoint(int flower) {
    return {Reach, Reach + RowsPerFlower * flower};
}
inline int MiddleOf(int flower) {
    return ConvertCoord::GetOffsetCoord(MiddlePoint(flower).col, MiddlePoint(flower).row);
}
inline int FirstCellOf(int flower) {
    return ConvertCoord::GetOffsetCoord(0, flower / 2 * 2 * RowsPerFlower + flower % 2 * EvenFlowerRows);
}

// A cell's offset from the centre of its unrotated flower, in world units.
inline Point FromMiddle(int index) {
    const MeshPoint cell = ConvertCoord::OffsetToMeshPoint(index), middle = MiddlePoint(FlowerOf(index));
    return {float(2 * (cell.col - middle.col) + cell.row % 2) * ConvertCoord::Radius,
            float(middle.row - cell.row) * ConvertCoord::RowHeight};
}

}  // namespace FlowerLayout
