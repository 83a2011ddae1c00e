// Ad start-up: during the splash screen for players who have seen ads before, otherwise when the home opens.
#pragma once

void InitAds();
void InitAdsForOldPlayers();  // saves older than the first-video gate count as having seen ads
bool IsTooEarlyForAds();      // true in the first minute on the weakest devices
