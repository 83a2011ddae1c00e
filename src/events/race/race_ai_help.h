// How the opponents of a race do, and what a place is worth. They play by the time that has passed, and one turn for
// each level of the player.
#pragma once
#include <vector>

#include "events/race/race_round.h"
#include "foundation/reward.h"

namespace RaceAIHelp {

// Of the four in a new round: the better the player did in this race, the stronger.
std::vector<RacePlayerAbility> CreatePlayerAbility(RaceChallengeType type, int winNum, int loseNum);
int GetLevelNumFromEndedTime(const RacePlayer& player, int goal);  // played since LevelEndedTime

// Per thousand.
int GetLevelFailRate(RaceChallengeType type, RacePlayerAbility ability);
int GetLevelMissRate(RaceChallengeType type, RacePlayerAbility ability);
int GetLevelConsecutiveRate(RaceChallengeType type, RacePlayerAbility ability);

// Seconds.
double GetPlayLevelMinTime(int roundId);
double GetAutoPlayStartMinTimeEarly();
double GetAutoPlayStartMinTime();

int GetRaceStartLevel();
bool IsShowAirShipTip();  // the player is three levels from the goal

// Item, count, item, count; from the third round on they come in turns of three. Empty for a place without a prize.
RewardList GetRewards(RaceChallengeType type, int roundId, int ranking);
RewardList GetCurRewards(const RacePlayer& player);

}  // namespace RaceAIHelp
