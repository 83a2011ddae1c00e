// How the opponents of a race do, and what a place is worth. They play by the time that has passed, and one turn for
// each level of the player.
#pragma once
#include <vector>

#include "events/race/race_round.h"

namespace RaceAIHelp {

// Of the four in a new round: the better the player did in this race, the stronger.
std::vector<RacePlayerAbility> CreatePlayerAbility(RaceChallengeType type, int winNum, int loseNum);
int GetLevelNumFromEndedTime(const RacePlayer& player, int goal);  // played since LevelEndedTime

// Both answer whether anything changed.
bool PlayTurn(RacePlayer& player, int goal);
bool CatchUp(RacePlayer& player, int goal);

// Item, count, item, count; from the third round on they come in turns of three. Empty for a place without a prize.
std::vector<int> GetRewards(RaceChallengeType type, int roundId, int ranking);
std::vector<int> GetCurRewards(const RacePlayer& player);

}  // namespace RaceAIHelp
