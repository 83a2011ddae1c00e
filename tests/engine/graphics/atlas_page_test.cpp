#include "engine/graphics/atlas_page.h"

#include <gtest/gtest.h>

#include "engine/base/random.h"

namespace {

TEST(AtlasPage, PicturesGoToTheLeftAndThenUp) {
    DynamicAtlasPage page(2048, 2048);
    EXPECT_EQ(page.InsertArea(100, 50), (IntegerRectangle{0, 0, 100, 50}));
    const std::vector<IntegerRectangle> free = {{0, 54, 2048, 1994}, {104, 0, 1944, 2048}};
    EXPECT_EQ(page.FreeAreas(), free);
    EXPECT_EQ(page.InsertArea(200, 60), (IntegerRectangle{0, 54, 200, 60}));
    EXPECT_FALSE(page.InsertArea(2049, 1));
    EXPECT_FALSE(page.InsertArea(2048, 2048));  // only on an empty page
}

TEST(AtlasPage, APlaceIsTakenAgainByTheSameSizeUntilThePageIsEmpty) {
    DynamicAtlasPage page(256, 256);
    const IntegerRectangle first = *page.InsertArea(100, 50), second = *page.InsertArea(60, 60);
    page.RemoveArea(second);
    const IntegerRectangle third = *page.InsertArea(59, 60);
    EXPECT_NE(third, second);
    EXPECT_EQ(page.InsertArea(60, 60), second);
    for (const IntegerRectangle& area : {first, second, third}) {
        EXPECT_FALSE(page.IsEmpty());
        page.RemoveArea(area);
    }
    EXPECT_TRUE(page.IsEmpty());
    EXPECT_EQ(page.InsertArea(256, 256), (IntegerRectangle{0, 0, 256, 256}));
}

TEST(AtlasPage, PicturesNeverOverlap) {
    DynamicAtlasPage page(1024, 1024);
    Random random;
    std::vector<IntegerRectangle> taken;
    long mostUsed = 0;
    for (int i = 0; i < 2000; i++) {
        if (!taken.empty() && random.Below(4) == 0) {
            std::swap(taken[size_t(random.Below(int(taken.size())))], taken.back());
            page.RemoveArea(taken.back());
            taken.pop_back();
        }
        const auto area = page.InsertArea(4 * random.Between(5, 40), 4 * random.Between(5, 40));
        if (!area) continue;
        EXPECT_TRUE(area->x >= 0 && area->y >= 0 && area->Right() <= 1024 && area->Top() <= 1024);
        for (const IntegerRectangle& other : taken) {
            EXPECT_TRUE(area->x >= other.Right() || other.x >= area->Right() || area->y >= other.Top() ||
                        other.y >= area->Top());
        }
        taken.push_back(*area);
        long used = 0;
        for (const IntegerRectangle& each : taken) used += long(each.width) * each.height;
        mostUsed = std::max(mostUsed, used);
    }
    EXPECT_GT(mostUsed, 1024 * 1024 / 3);
}

}  // namespace
