// What this folder calls and higher ones answer (see foundation/neighbours.h).
#pragma once
#include "foundation/neighbours.h"
#include "foundation/prop_id.h"
#include "rewards/fly_target.h"

namespace Neighbours {

// Where an item flies to in this scene: its counter's icon or the button that uses it. Null if there is neither.
inline Callback<FlyTarget(PropID item)> flightTarget("flightTarget");

}  // namespace Neighbours
