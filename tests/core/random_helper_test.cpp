#include "core/random_helper.h"

#include <gtest/gtest.h>

#include "core/list_ex.h"
#include "support/expect_log.h"

namespace {

TEST(RandomHelper, PicksIndicesByWeight) {
    Random random(3);
    const std::vector<int> none, zeros{0, 0}, last{0, 0, 5}, uneven{1, 3};
    EXPECT_EQ(RandomHelper::RandomByArray(random, last), 2);
    EXPECT_EQ(RandomHelper::RandomByArray(random, zeros), 1);
    EXPECT_EQ(RandomHelper::RandomByArrayCanFail(random, zeros), -1);
    EXPECT_EQ(RandomHelper::RandomByArrayCanFail(random, none), -1);
    EXPECT_EQ(RandomHelper::RandomByArray(random, none), 0);
    EXPECT_TRUE(Logged("RandomByArray weight empty!!"));
    int second = 0;
    for (int i = 0; i < 4000; i++) second += RandomHelper::RandomByArray(random, uneven);
    EXPECT_NEAR(second, 3000, 150);
}

TEST(RandomHelper, PicksDistinctIndicesAndShuffles) {
    Random random(3);
    EXPECT_TRUE(RandomHelper::RandomByArrayNof(random, 3, {1, 1}).empty());
    auto both = RandomHelper::RandomByArrayNof(random, 2, {1, 1});
    std::ranges::sort(both);
    EXPECT_EQ(both, (std::vector{0, 1}));

    std::vector<int> list{0, 1, 2, 3, 4, 5, 6, 7}, sorted = list;
    ListEx::Shuffle(random, list);
    EXPECT_NE(list, sorted);
    std::ranges::sort(list);
    EXPECT_EQ(list, sorted);
    ListEx::Shuffle(random, list, 1);  // only the first item is swapped
    EXPECT_LE(std::ranges::count_if(list, [&](int i) { return list[size_t(i)] != i; }), 2);
}

TEST(ListHelpers, RemoveAtFillsTheGapWithTheLast) {
    std::vector list = {1, 2, 3, 4};
    ArrayHelper::RemoveAt(list, 1);
    ListEx::Dump(list);
    EXPECT_TRUE(Logged("List.Dump:  1 4 3"));
}

}  // namespace
