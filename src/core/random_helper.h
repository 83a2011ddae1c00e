// Draws from one of the streams of engine/base/random.h: RandomHelper::RandomByArray(RewardRandom(), weights).
#pragma once
#include <span>
#include <vector>

#include "engine/base/random.h"

namespace RandomHelper {

bool RandomBoolean(Random& random);
// The place of a weight. When none can be drawn: the last one, or -1 in the form that can fail.
int RandomByArray(Random& random, std::span<const int> weights);
int RandomByArrayCanFail(Random& random, std::span<const int> weights);
// So many different places, as long as enough weights are above 0. Empty when there are fewer than `count`.
std::vector<int> RandomByArrayNof(Random& random, int count, std::vector<int> weights);

}  // namespace RandomHelper
