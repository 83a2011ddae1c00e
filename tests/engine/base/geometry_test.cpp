#include "engine/base/geometry.h"

#include <gtest/gtest.h>

namespace {

void ExpectNear(Point p, Point wanted) {
    EXPECT_NEAR(p.x, wanted.x, 1e-3);
    EXPECT_NEAR(p.y, wanted.y, 1e-3);
}

TEST(Geometry, TransformsScaleThenRotateThenTranslate) {
    const Matrix parent = TransformMatrix({100, 0}, 90), child = TransformMatrix({10, 0}, 0, {2, 3});
    ExpectNear(Transform(parent, {10, 0}), {100, 10});
    ExpectNear(Transform(Multiply(parent, child), {5, 1}), Transform(parent, Transform(child, {5, 1})));
    ExpectNear(Transform(Multiply(parent, child), {5, 1}), {97, 20});
    ExpectNear(Transform(*Invert(Multiply(parent, child)), {97, 20}), {5, 1});
    EXPECT_FALSE(Invert(TransformMatrix({1, 1}, 30, {0, 1})));
}

TEST(Geometry, ColorsAsText) {
    EXPECT_EQ(ParseColor("#4b2142"), Rgb(0x4b2142));
    EXPECT_EQ(ParseColor("ff000080"), Rgb(0xff0000, 128 / 255.f));
    EXPECT_EQ(ParseColor("#0a0b0c7f"), Rgb(0x0a0b0c, 127 / 255.f));
    for (const char* wrong : {"", "#12345", "#12345g", "red", "#123456789", "#-12345"})
        EXPECT_FALSE(ParseColor(wrong)) << wrong;
}

}  // namespace
