// Three gifts for newcomers, one after the other, for levels won. Stages count from 0.
#pragma once
#include <vector>

namespace NewcomeGiftHelper {

constexpr int Stages = 3;

int GetCurConfigMaxIntByIndex(int stage);  // levels that this stage takes
int GetAllMaxIntByIndex(int stage);        // and all before it with it
int ReturnCurAllTotalLevel();              // levels won since the first stage began
int GetProgressByIndex(int stage);         // per cent, 100 at most
int GetTotalProgress();                    // towards the last gift, not cut off at 100

std::vector<int> GetConfigAwardByIndex(int stage);  // item, count, item, count
std::vector<int> GetCurRemainAward();               // all that is still to be taken, each item once
// Grants a stage's gift and goes on to the next one. Does nothing before enough levels are won.
void GetNewcomeGiftAwardByIndex(int stage);

// Both lists as one, each item once.
std::vector<int> GetAwardAdd(const std::vector<int>& rewards1, const std::vector<int>& rewards2);

}  // namespace NewcomeGiftHelper
