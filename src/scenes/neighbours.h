// What this folder calls and higher ones answer (see foundation/neighbours.h).
#pragma once
#include <memory>
#include <optional>

#include "foundation/neighbours.h"

class ILoader;

namespace Neighbours {

inline Callback<std::unique_ptr<ILoader>()> makeMainLoader("makeMainLoader");
inline Callback<bool()> isHomeGuideUp("isHomeGuideUp");  // it blocks the back key and paging
// The garden's round for a player who has joined that event, even while the home shows the room.
inline Callback<std::optional<int>()> joinedTreasureRound("joinedTreasureRound");

}  // namespace Neighbours
