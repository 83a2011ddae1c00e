// Weighted random picks from a stream of engine/base/random.h: RandomHelper::RandomByArray(RewardRandom(), weights).
#pragma once
#include <span>
#include <vector>

#include "engine/base/random.h"

namespace RandomHelper {

bool RandomBoolean(Random& random);
// Returns the index of the picked weight. If all weights are 0: the last index, or -1 from the CanFail form.
int RandomByArray(Random& random, std::span<const int> weights);
// Returns `count` indices, distinct as long as enough weights are above 0. Empty if there are fewer weights than that.
std::vector<int> RandomByArrayNof(Random& random, int count, std::vector<int> weights);

// Not called by the game
int RandomByArrayCanFail(Random& random, std::span<const int> weights);

}  // namespace RandomHelper
