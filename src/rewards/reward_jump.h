// Animation of medals, keys and race icons won in a level: they pop in and jump onto their counter. Visual only.
// Templates: "Other/OneMedal", "Other/OneKey" and others based on ui/JumpingReward.
#pragma once
#include <string>

#include "engine/scene/component.h"

class RewardJump final : public Component {
public:
    // Ends when the icon has landed and is destroyed. The last icon of a row adds sparks.
    Routine PlayJumpAni(Point start, Ref<Node> target, bool isLast = true);
    void JumpAniEvent() { _hasAppeared = true; }
    void SetIsJump(bool isJump) { _isJump = isJump; }  // false: it rests 0.4 s before the jump

    double delay = 0;  // seconds before it pops in

private:
    bool _hasAppeared = false, _isJump = true;
};

// A row of icons, 0.2 s apart. These coroutines end when the first icon has landed.
Routine PlayGetRewardJump(std::string key, Point start, Ref<Node> target, int count, bool isJump = true);  // 8 at most

// Twice as many icons, plus a badge that doubles the "+N" text on the given side.
Routine PlayDoubleReward(std::string key, bool isRight, Point start, Ref<Node> target, int count);

// Not called by the game
Routine PlayUIDoubleRewards(Point start, Ref<Node> target, int count, bool isJump = true);
