#include "engine/base/random.h"

#include <gtest/gtest.h>

#include <set>

TEST(Random, NeighbouringSeedsAndTheStreamsShareNoNumbers) {
    std::set<uint32_t> drawn;
    for (const uint64_t seed : {7, 8, 9}) {
        SeedRandom(seed);
        for (Random* stream : {&BoardRandom(), &RewardRandom(), &LookRandom()}) {
            for (int i = 0; i < 100; i++) ASSERT_TRUE(drawn.insert(stream->Next()).second) << seed;
        }
    }
}
