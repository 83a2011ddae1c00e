/*
 * Produces repeatable random numbers from three separately seeded streams, where each draw steps a
 * 64-bit state and mixes it into 32 bits that the other methods scale.
 */
#include "engine/base/random.h"

#include <algorithm>

namespace {

Random Board(1), Rewards(2), Looks(3);

uint64_t Mix(uint64_t z) {  // the output function of splitmix64
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
    return z ^ (z >> 31);
}

}  // namespace

// All seeds are offsets into one sequence; mixing puts adjacent seeds far apart.
void Random::Seed(uint64_t seed) {
    _state = Mix(seed);
}

uint32_t Random::Next() {
    return static_cast<uint32_t>(Mix(_state += 0x9E3779B97F4A7C15u) >> 32);
}

int Random::Below(int count) {
    // The high half of the product scales the draw without a modulo: for a count of 6, a draw of
    // 0x80000000 gives 3.
    return count <= 0 ? 0 : static_cast<int>((uint64_t(Next()) * uint64_t(count)) >> 32);
}

int Random::Between(int from, int to) {
    return from + Below(to - from);
}

double Random::Real() {
    return Next() * 0x1p-32;
}

double Random::Real(double from, double to) {
    return from + (to - from) * Real();
}

int Random::Weighted(std::span<const int> weights) {
    int total = 0;
    for (int weight : weights) total += std::max(weight, 0);
    if (total <= 0) return -1;
    // Walks the weights until the draw is used up: for {2, -1, 3}, a draw of 3 leaves 1, 1, then
    // -2, so index 2 wins.
    int left = Below(total);
    for (size_t i = 0; i < weights.size(); i++) {
        left -= std::max(weights[i], 0);
        if (left < 0) return static_cast<int>(i);
    }
    return -1;
}

Random& BoardRandom() {
    return Board;
}
Random& RewardRandom() {
    return Rewards;
}
Random& LookRandom() {
    return Looks;
}

void SeedRandom(uint64_t seed) {
    Board.Seed(seed);
    Rewards.Seed(Mix(seed) + 1);
    Looks.Seed(Mix(seed) + 2);
}
