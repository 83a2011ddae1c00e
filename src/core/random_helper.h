// Draws from one of the streams of engine/base/random.h: RandomHelper::RandomByArray(RewardRandom(), weights).
#pragma once
#include <algorithm>
#include <span>
#include <utility>
#include <vector>

#include "engine/base/random.h"

namespace RandomHelper {

bool RandomBoolean(Random& random);
// The place of a weight. When none can be drawn: the last one, or -1 in the form that can fail.
int RandomByArray(Random& random, std::span<const int> weights);
int RandomByArrayCanFail(Random& random, std::span<const int> weights);
// So many different places, as long as enough weights are above 0. Empty when there are fewer than `count`.
std::vector<int> RandomByArrayNof(Random& random, int count, std::vector<int> weights);

// Swaps each of the first `length` items with one from anywhere in the list.
template <class List>
void Shuffle(Random& random, List& list, size_t length = size_t(-1)) {
    for (size_t i = 0; i < std::min(length, list.size()); i++) {
        std::swap(list[i], list[size_t(random.Below(int(list.size())))]);
    }
}

}  // namespace RandomHelper
