// Availability of the treasure garden, and loading of its assets.
#pragma once

namespace TreasureHelper {

bool IsPastLastLevel();
bool JudgeOpenTreasure();    // whether the player may join now
bool JudgeInitInTreasure();  // whether the home starts in the garden
void InitEndTime();          // call before joining; a late player still gets at least an hour

void PrepareRes();
void LoadTreasureBG();  // sets the garden as the scene's background
void ReleaseRes();

}  // namespace TreasureHelper
