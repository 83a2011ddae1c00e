// Medals, keys and balloons that a level has brought pop in and jump onto what counts them. Templates:
// "Other/OneMedal", "Other/OneKey" and others on ui/JumpingReward. All of it only shows.
#pragma once
#include <string>

#include "engine/scene/component.h"

class RewardJump final : public Component {
public:
    // For co_await: over when it has landed and gone. Sparks come with the last of several.
    Routine PlayJumpAni(Point start, Ref<Node> target, bool isLast = true);
    void JumpAniEvent() { _hasAppeared = true; }

    double delay = 0, rest = 0;  // seconds before it pops in, and before it jumps

private:
    bool _hasAppeared = false;
};

// So many in a row, 8 at most. For co_await: over when the first has landed.
Routine PlayGetRewardJump(std::string key, Point start, Ref<Node> target, int count);

// Twice as many, and a sign that doubles their number beside them, to the given side.
Routine PlayDoubleReward(std::string key, bool isRight, Point start, Ref<Node> target, int count);
