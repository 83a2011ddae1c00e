// Splits a reward list for the reward animation into gold, unlimited lives and all other items.
#pragma once
#include <span>
#include <vector>

#include "inventory/prop.h"

struct PropClassify {
    explicit PropClassify(std::span<const Reward> rewards);
    explicit PropClassify(const std::vector<Prop>& rewards);

    bool HasUnlimitedLife() const { return UnlimitedLifeTime > 0; }

    int CoinsCount = 0;
    int UnlimitedLifeTime = 0;  // seconds
    std::vector<Prop> Props;

    // Not called by the game
    bool HasCoins() const { return CoinsCount > 0; }

private:
    void Add(const Prop& reward);
};
