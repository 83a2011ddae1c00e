// What this folder calls and higher ones answer (see foundation/neighbours.h).
#pragma once
#include "foundation/neighbours.h"

namespace Neighbours {

// The magic hat's joker popup was closed without a choice.
inline Callback<bool()> isJokerWaiting("isJokerWaiting");

}  // namespace Neighbours
