#pragma once
#include "engine/base/delegate.h"

// Shows what MagicHatModule::Leave has left in the pot; it is the player's when he closes that.
void CollectMagicPot(bool hasFireworks, Action whenClosed = {});
