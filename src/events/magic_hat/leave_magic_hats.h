#pragma once
#include "engine/base/delegate.h"

void LeaveMagicHats(bool hasFireworks);  // ends the run, and with it everything that is open
// What a run has left in the pot. It is the player's when he closes that.
void ShowMagicPot(bool hasFireworks, Action whenClosed = {});
