// Newcomer gifts: goals, progress and rewards of the three stages, each reached by winning levels. Stages count from 0.
#pragma once
#include <string>

#include "foundation/reward.h"

namespace NewcomeGiftHelper {

constexpr int Stages = 3;

int GetCurConfigMaxIntByIndex(int stage);  // levels needed for this stage alone
int GetAllMaxIntByIndex(int stage);        // including all earlier stages
int GetProgressByIndex(int stage);         // percent, 100 at most
RewardList GetConfigAwardByIndex(int stage);
bool IsStageReached(int stage);
std::string ProgressText(int stage);  // "5/8", including earlier stages

// The same for the current stage.
int GetCurConfigMaxInt();
int GetCurConfigAllMaxInt();
int GetCurProgress();
RewardList GetCurConfigAward();

int ReturnCurAllTotalLevel();  // levels won since the first stage began
int GetTotalProgress();        // percent towards the last gift; may exceed 100
// Grants a stage's gift and goes on to the next one. Does nothing before enough levels are won.
void GetNewcomeGiftAwardByIndex(int stage);

// Not called by the game
RewardList GetCurRemainAward();  // all unclaimed rewards, merged by item

}  // namespace NewcomeGiftHelper
