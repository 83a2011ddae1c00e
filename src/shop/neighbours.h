// What this folder calls and higher ones answer (see foundation/neighbours.h).
#pragma once
#include "foundation/neighbours.h"

namespace Neighbours {

inline Callback<bool()> isJokerWaiting("isJokerWaiting");  // the magic hat's: its popup was closed without a choice

}  // namespace Neighbours
