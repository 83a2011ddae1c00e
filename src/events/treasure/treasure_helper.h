// When the treasure garden may be joined, and the assets that it needs.
#pragma once
#include <cstdint>

namespace TreasureHelper {

int64_t OfferEnd();  // Unix seconds until which players may join; 0: there is no event
bool IsPastLastLevel();
bool JudgeOpenTreasure();    // this player may join now
bool JudgeInitInTreasure();  // the home begins in the garden
void InitEndTime();          // before joining: a latecomer gets an hour all the same

void PrepareRes();
void LoadTreasureBG();  // makes the garden's ground the scene's background
void ReleaseRes();

}  // namespace TreasureHelper
