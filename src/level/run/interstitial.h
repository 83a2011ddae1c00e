// Interstitial ad after a level.
#pragma once
#include "foundation/saves/runtime_data.h"

// Shows the ad if one is due; otherwise `count` adds this level's weight towards the next. `goOn` is always called
// once.
void ShowInterstitial(void (RuntimeData::*count)(int level), void (*goOn)());
