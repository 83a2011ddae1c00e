// Seeded random numbers. Each purpose has its own stream, so that visual effects never change the board.
#pragma once
#include <cstdint>
#include <span>

class Random {
public:
    explicit Random(uint64_t seed = 1) { Seed(seed); }
    void Seed(uint64_t seed);

    uint32_t Next();
    int Below(int count);           // 0 to count - 1; 0 for an empty range
    int Between(int from, int to);  // `to` is excluded; `from` for an empty range
    double Real();                  // [0, 1)
    double Real(double from, double to);
    // A random index, chosen by weight; negative weights count as 0. Returns -1 if no weight is positive.
    int Weighted(std::span<const int> weights);

private:
    uint64_t _state = 0;
};

// The streams for gameplay, for rewards and for cosmetic effects.
Random& BoardRandom();
Random& RewardRandom();
Random& LookRandom();
void SeedRandom(uint64_t seed);  // all three
