// A bubble beside a gift that lists what is in it.
#pragma once
#include <span>

#include "engine/scene/part.h"

class Button;

class RewardsTip final : public Component {
public:
    // Until any touch, in a node with a BlankClick that stands where the tail shall point. `opener` rests meanwhile.
    static void Open(Ref<Node> root, Ref<Button> opener, std::span<const int> rewards, const char* key);

private:
    void Fill(std::span<const int> rewards);
    void Place();
    Part<Node> _rewards{this, "Rewards"};
};
