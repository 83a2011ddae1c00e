// When ads are started: during the splash for players who have seen them, else when the home opens.
#pragma once

void InitAds();
void InitAdsForOldPlayers();  // saves from before the first-video gate skip it
bool IsTooEarlyForAds();      // the weakest devices get their first minute without ads
