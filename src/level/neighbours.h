// What this folder calls and higher ones answer (see foundation/neighbours.h).
#pragma once
#include <functional>
#include <memory>

#include "foundation/neighbours.h"

class LevelHost;

namespace Neighbours {

inline Callback<std::unique_ptr<LevelHost>()> makeLevelHost("makeLevelHost");
// After a win: opens the piggy bank popup and calls `done` once that has closed. Returns false if it isn't due.
inline Callback<bool(std::function<void()> done)> showPiggyBank("showPiggyBank");

}  // namespace Neighbours
