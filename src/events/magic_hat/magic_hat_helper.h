// What the hats of a level hide. It is drawn before the player picks one. Levels belong to stages, which grow richer.
#pragma once
#include <vector>

namespace MagicHatHelper {

int ReturnRewardLevel(int magicHatLevel);  // its stage: 1 to 5, and 6 beyond the last level
bool IsInNewStage(int magicHatLevel);      // it is the first one of a stage, but not of the run

bool HasRewards();                                           // for every stage; else a line in the log
bool IsOpenJoker(int magicHatLevel);                         // draws whether the player will pick the joker
std::vector<int> DrawRewards(int magicHatLevel, int count);  // different ones: item, count, item, count

}  // namespace MagicHatHelper
