#pragma once
#include <span>
#include <vector>

#include "inventory/prop.h"

// A list of rewards as the reward show wants it: gold and endless lives apart from everything else.
struct PropClassify {
    explicit PropClassify(std::span<const Reward> rewards);
    explicit PropClassify(const std::vector<Prop>& rewards);

    bool HasCoins() const { return CoinsCount > 0; }
    bool HasUnlimitedLife() const { return UnlimitedLifeTime > 0; }

    int CoinsCount = 0;
    int UnlimitedLifeTime = 0;  // seconds
    std::vector<Prop> Props;

private:
    void Add(const Prop& reward);
};
