/*
 * Picks booleans and weighted indices from the caller's random stream, and decides what to return
 * when there is nothing to pick.
 */
#include "core/random_helper.h"

#include "engine/base/log.h"

bool RandomHelper::RandomBoolean(Random& random) {
    return random.Below(1000) < 500;
}

int RandomHelper::RandomByArray(Random& random, std::span<const int> weights) {
    if (weights.empty()) {
        LogError("RandomByArray weight empty!!");
        return 0;
    }
    const int index = random.Weighted(weights);
    return index < 0 ? int(weights.size()) - 1 : index;
}

int RandomHelper::RandomByArrayCanFail(Random& random, std::span<const int> weights) {
    return random.Weighted(weights);
}

std::vector<int> RandomHelper::RandomByArrayNof(Random& random, int count, std::vector<int> weights) {
    std::vector<int> indices;
    if (weights.empty() || int(weights.size()) < count) return indices;
    for (int i = 0; i < count; i++) {
        indices.push_back(RandomByArray(random, weights));
        // A picked weight can't win again; `weights` is a copy, so the caller's list stays intact.
        // When none are left, the last index repeats: {5, 0, 0} with count 3 gives 0, 2, 2.
        weights[size_t(indices.back())] = 0;
    }
    return indices;
}
