// What this folder calls and higher ones answer (see foundation/neighbours.h).
#pragma once
#include <optional>
#include <string>

#include "foundation/neighbours.h"
#include "foundation/reward.h"

struct CollectGoal {
    int count;  // items to collect
    RewardList reward;
};

namespace Neighbours {

inline Callback<std::string()> getClothesName("getClothesName");       // skin name of the character's outfit
inline Callback<std::string()> getRoleName("getRoleName");             // the character's name for that outfit
inline Callback<void()> removeShowLevelReady("removeShowLevelReady");  // cancels the home's pre-level popup
inline Callback<int()> treasureRound("treasureRound");                 // the garden's round number shown to the player
inline Callback<const char*()> runningRace("runningRace");             // "AirShip", "Balloon", or "" if no race is on
// The collect event's goal that `more` additional items would reach, if any.
inline Callback<std::optional<CollectGoal>(int more)> collectGoal("collectGoal");

}  // namespace Neighbours
