#include "core/vl_geometry.h"

#include <gtest/gtest.h>

namespace {

TEST(VLGeometry, AHorizontalPathArcsDownwards) {
    for (const float distance : {10.f, -10.f}) {
        const auto path = VLGeometry::Bezier2Path({0, 0}, {distance, 0});
        EXPECT_EQ(path.back(), (Point{distance, 0}));
        EXPECT_NEAR(path[1].x, distance * 0.4f, 1e-5);
        EXPECT_NEAR(path[1].y, -2.4f, 1e-5);
    }
    const Point middle = VLGeometry::Bezier3({0, 0}, {0, 8}, {8, 8}, {8, 0}, 0.5f);
    EXPECT_EQ(middle, (Point{4, 6}));
}

}  // namespace
