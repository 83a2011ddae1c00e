#include "engine/base/ordered_map.h"

#include <gtest/gtest.h>

#include <string>

namespace {

std::string Keys(const OrderedMap<int, std::string>& map) {
    std::string keys;
    for (const auto& [key, value] : map) keys += std::to_string(key) + " ";
    return keys;
}

TEST(OrderedMap, ANewEntryReusesTheLastFreedSlot) {
    OrderedMap<int, std::string> map;
    for (int key : {5, 3, 9, 1, 7}) map[key] = "x";
    EXPECT_EQ(Keys(map), "5 3 9 1 7 ");
    map.erase(3);
    map.erase(1);
    EXPECT_EQ(Keys(map), "5 9 7 ");
    map[20] = "a";  // where 1 was
    map[21] = "b";  // where 3 was
    map[22] = "c";
    EXPECT_EQ(Keys(map), "5 21 9 20 7 22 ");
    EXPECT_EQ(map.at(20), "a");
    EXPECT_EQ(map.Find(3), nullptr);
}

TEST(OrderedMap, FindsEverythingAfterManyChanges) {
    OrderedMap<int, int> map;
    for (int i = 0; i < 1000; i++) map[i * 7] = i;
    for (int i = 0; i < 1000; i += 2) EXPECT_EQ(map.erase(i * 7), 1u);
    for (int i = 0; i < 1000; i++) {
        const int* value = map.Find(i * 7);
        ASSERT_EQ(value != nullptr, i % 2 == 1);
        if (value) {
            EXPECT_EQ(*value, i);
        }
    }
    EXPECT_EQ(map.size(), 500u);
}

TEST(OrderedSet, AllowsEraseDuringIteration) {
    OrderedSet<int> set = {1, 2, 3, 4};
    std::string seen;
    for (int key : set) {
        seen += std::to_string(key);
        if (key == 2) set.erase(3);
    }
    EXPECT_EQ(seen, "124");
}

}  // namespace
