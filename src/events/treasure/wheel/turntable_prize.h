// What a spin of the lucky wheel pays.
#pragma once
#include "foundation/reward.h"

struct TurntablePrize {
    static constexpr int SuperSlot = 8;
    PropID id;
    int num;                   // of timed items: seconds
    int slot;                  // 1 to 8, so many eighths of a turn left of the pointer
    const char* Name() const;  // of the item, for the log
};

// After five spins
inline constexpr Reward TurntableGiftRewards[] = {
    {PropID::Gold, 100}, {PropID::InfiniteLife, 900}, {PropID::ThreeBallBooster, 1}};

namespace Turntable {

// Draws slot and prize. `progress`: spins since the last gift; each fifth is the super prize.
TurntablePrize GetRandomID(int progress, int level);
void RewardEffect(const TurntablePrize& prize);  // grants it
void GetReward();                                // claims the gift

}  // namespace Turntable
