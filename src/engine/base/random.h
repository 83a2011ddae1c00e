// Seeded random numbers. Each purpose draws from a stream of its own, so that a sparkle never changes a board.
#pragma once
#include <cstdint>
#include <span>

class Random {
public:
    explicit Random(uint64_t seed = 1) { Seed(seed); }
    void Seed(uint64_t seed);

    uint32_t Next();
    int Below(int count);           // 0 to count - 1; 0 for an empty range
    int Between(int from, int to);  // `to` left out; `from` for an empty range
    double Real();                  // 0 to below 1
    double Real(double from, double to);
    // The place of a weight, by chance; weights below 0 count as 0. -1 when nothing can be drawn.
    int Weighted(std::span<const int> weights);

private:
    uint64_t _state = 0;
};

// What changes the board, what is given to the player, what is only seen.
Random& BoardRandom();
Random& RewardRandom();
Random& LookRandom();
void SeedRandom(uint64_t seed);  // all three
