// Three gifts for newcomers, one after the other, for levels won. Stages count from 0.
#pragma once
#include <vector>

#include "foundation/reward.h"

namespace NewcomeGiftHelper {

constexpr int Stages = 3;

int GetCurConfigMaxIntByIndex(int stage);  // levels that this stage takes
int GetAllMaxIntByIndex(int stage);        // together with all before it
int GetProgressByIndex(int stage);         // percent, 100 at most
RewardList GetConfigAwardByIndex(int stage);

// The same for the stage under way.
int GetCurConfigMaxInt();
int GetCurConfigAllMaxInt();
int GetCurProgress();
RewardList GetCurConfigAward();

int ReturnCurAllTotalLevel();    // levels won since the first stage began
int GetTotalProgress();          // towards the last gift, not cut off at 100
RewardList GetCurRemainAward();  // all that is still to be taken, each item once
// Grants a stage's gift and goes on to the next one. Does nothing before enough levels are won.
void GetNewcomeGiftAwardByIndex(int stage);

}  // namespace NewcomeGiftHelper
