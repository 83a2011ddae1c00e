#include "engine/graphics/draw_list.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>

namespace {

constexpr Region WholeTexture = {0};
constexpr Size Screen = {1000, 1000};

double Area(const DrawList& list) {
    double area = 0;
    for (size_t i = 0; i < list.Vertices().size(); i += 4) {
        const Vertex* v = &list.Vertices()[i];
        for (int k = 2; k < 4; k++) {
            area += std::abs((v[k - 1].x - v[0].x) * (v[k].y - v[0].y) - (v[k].x - v[0].x) * (v[k - 1].y - v[0].y)) / 2;
        }
    }
    return area;
}

class DrawListTest : public testing::Test {
protected:
    DrawListTest() { list.Begin(Screen); }
    DrawList list;
};

TEST_F(DrawListTest, ClipsCutWhatIsInsideOrOutside) {
    const Matrix mirrored = {-1, 0, 0, 1, 100, 0};
    list.PushClip({}, Box{50, -10, 500, 60});
    list.PushClip(mirrored, Box{0, 0, 40, 500});
    list.AddPicture({}, WholeTexture, {0, 0, 100, 100}, {});
    EXPECT_NEAR(Area(list), 40 * 50, 0.1);
    for (const Vertex& v : list.Vertices()) EXPECT_NEAR(v.u, v.x / 100, 1e-4);  // clipped, not squeezed
    list.PopClip();
    list.PopClip();

    list.Begin(Screen);
    list.PushClip(TransformMatrix({50, 50}, 45), Box{-20, -20, 40, 40}, true);
    list.AddPicture({}, WholeTexture, {0, 0, 100, 100}, {});
    EXPECT_NEAR(Area(list), 100 * 100 - 40 * 40, 0.1);

    for (const Point scale : {Point{0, 0}, Point{0, 1}}) {  // as at the start of a growing list
        list.Begin(Screen);
        list.PushClip(TransformMatrix({50, 50}, 0, scale), Box{-20, -20, 40, 40});
        list.AddPicture({}, WholeTexture, {0, 0, 100, 100}, {});
        EXPECT_NEAR(Area(list), 0, 0.1);
    }
}

TEST_F(DrawListTest, OneThingFadesByItsColor) {
    list.AddPicture({}, WholeTexture, {0, 0, 10, 10}, {});
    list.BeginGroup();
    list.AddSliced({}, WholeTexture, {{100, 100}, 20, 20, 20, 20}, 1, {0, 0, 200, 100}, {});
    list.EndGroup(0.5f);
    ASSERT_EQ(list.Commands().size(), 1u);
    EXPECT_EQ(list.Commands()[0].count, 10u);
    EXPECT_EQ(list.Vertices()[0].color, 0xffffffff);
    EXPECT_EQ(list.Vertices()[4].color, 0x80808080);

    list.BeginGroup();
    list.AddPicture({}, WholeTexture, {10.5f, 0, 10, 10}, {});
    list.AddPicture({}, WholeTexture, {15, 5, 10, 10}, {});
    list.EndGroup(0.5f);
    ASSERT_EQ(list.Commands().size(), 4u);
    EXPECT_EQ(list.Commands()[3].kind, Command::EndGroup);
    EXPECT_EQ(list.Commands()[1].area, (Box{10, 0, 15, 15}));
}

TEST_F(DrawListTest, SlicesFillTheirBox) {
    struct Case {
        Slices slices;
        float scale;
        Box to;
        float corner;  // how wide the left part becomes
    };
    for (const Case& c : {Case{{{100, 100}, 30, 20, 30, 20}, 1, {0, 0, 400, 70}, 30},
                          Case{{{100, 100}, 30, 20, 30, 20}, 2, {0, 0, 400, 300}, 60},
                          Case{{{100, 100}, 30, 20, 30, 20}, 1, {0, 0, 400, 20}, 15},
                          Case{{{100, 50}, 30, 0, 30, 0}, 1, {0, 0, 400, 100}, 60}}) {
        list.Begin(Screen);
        list.AddSliced({}, WholeTexture, c.slices, c.scale, c.to, {});
        EXPECT_NEAR(Area(list), c.to.width * c.to.height, 0.1);
        EXPECT_FLOAT_EQ(list.Vertices()[1].x, c.corner);
        EXPECT_EQ(list.Commands().size(), 1u);
    }
}

TEST_F(DrawListTest, AdditiveColorsHaveNoAlphaAndWhatIsOffScreenCostsNothing) {
    list.AddPicture({}, WholeTexture, {0, 0, 10, 10}, {{1, 0.5f, 0, 0.5f}, 0, {}, true});
    EXPECT_EQ(list.Vertices()[0].color, 0x00004080u);
    list.AddPicture(TransformMatrix({-100, 0}, 45), WholeTexture, {0, 0, 10, 10}, {});
    EXPECT_EQ(list.Vertices().size(), 4u);
}

}  // namespace
