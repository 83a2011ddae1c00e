// What this folder calls and higher ones answer (see foundation/neighbours.h).
#pragma once
#include <functional>
#include <memory>

#include "foundation/neighbours.h"

class LevelHost;

namespace Neighbours {

inline Callback<std::unique_ptr<LevelHost>()> makeLevelHost("makeLevelHost");
// Opens the piggy bank popup after a win if it is due, and calls `done` afterwards.
inline Callback<bool(std::function<void()> done)> showPiggyBank("showPiggyBank");

}  // namespace Neighbours
