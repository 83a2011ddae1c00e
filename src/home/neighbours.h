// What this folder calls and higher ones answer (see foundation/neighbours.h).
#pragma once
#include "foundation/neighbours.h"

namespace Neighbours {

inline Callback<bool(int outfit)> isSeasonalGiftOn("isSeasonalGiftOn");  // the one with this outfit
inline Callback<void()> onPlayerReturned("onPlayerReturned");            // after a long absence; may start offers
inline Callback<bool()> isGardenOver("isGardenOver");                    // the garden event that the player joined
inline Callback<void()> returnToRoom("returnToRoom");                    // from the garden

}  // namespace Neighbours
