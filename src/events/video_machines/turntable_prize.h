// Prize draw of the lucky wheel (turntable).
#pragma once
#include "foundation/reward.h"

struct TurntablePrize {
    static constexpr int SuperSlot = 8;
    PropID id;
    int num;   // seconds for timed items
    int slot;  // 1 to 8: eighths of a turn to the left of the pointer
};

// Granted after every five spins.
inline constexpr Reward TurntableGiftRewards[] = {
    {PropID::Gold, 100}, {PropID::InfiniteLife, 900}, {PropID::ThreeBallBooster, 1}};

namespace Turntable {

// Draws a prize and its slot. `progress` is the number of spins since the last gift; every fifth spin wins the super
// prize.
TurntablePrize GetRandomID(int progress, int level);
void RewardEffect(const TurntablePrize& prize);  // grants the prize
void GetReward();                                // grants the five-spin gift

}  // namespace Turntable
