// Between the end of a level and what follows it: perhaps an advertisement.
#pragma once
#include "foundation/saves/runtime_data.h"

// `count` adds this level to what makes the next one due; `goOn` follows in any case, once.
void ShowInterstitial(void (RuntimeData::*count)(int level), void (*goOn)());
