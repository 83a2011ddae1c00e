// Race AI: the opponents' abilities, rates and timing, and the rewards by rank. Opponents advance with elapsed time,
// and take one turn for each level the player plays.
#pragma once
#include <vector>

#include "events/race/race_round.h"
#include "foundation/reward.h"

namespace RaceAIHelp {

// Draws the four opponents of a new round. The better the player has done in this race, the stronger they are.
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

// From the third round on, the rewards repeat every three rounds. Empty for a rank without a prize.
RewardList GetRewards(RaceChallengeType type, int roundId, int ranking);
RewardList GetCurRewards(const RacePlayer& player);

// Not called by the game
bool IsShowAirShipTip();  // the player is three levels from the goal

}  // namespace RaceAIHelp
