// Medals, keys and race icons that a level has brought pop in and jump onto what counts them. Templates:
// "Other/OneMedal", "Other/OneKey" and others on ui/JumpingReward. All of it only shows.
#pragma once
#include <string>

#include "engine/scene/component.h"

class RewardJump final : public Component {
public:
    // Ends when it has landed and gone. Sparks come with the last of a row.
    Routine PlayJumpAni(Point start, Ref<Node> target, bool isLast = true);
    void JumpAniEvent() { _hasAppeared = true; }
    void SetIsJump(bool isJump) { _isJump = isJump; }  // false: it rests 0.4 s before the jump

    double delay = 0;  // seconds before it pops in

private:
    bool _hasAppeared = false, _isJump = true;
};

// A row of icons, 0.2 s apart. These routines end when the first icon has landed.
Routine PlayGetRewardJump(std::string key, Point start, Ref<Node> target, int count, bool isJump = true);  // 8 at most
Routine PlayUIDoubleRewards(Point start, Ref<Node> target, int count, bool isJump = true);

// Twice as many, and a seal that doubles the number beside them, on the given side.
Routine PlayDoubleReward(std::string key, bool isRight, Point start, Ref<Node> target, int count);
