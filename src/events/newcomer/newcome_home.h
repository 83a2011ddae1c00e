// The newcomer gifts on the home screen: their button, their home tasks and the gift box popup.
#pragma once
#include "engine/base/delegate.h"

// Grants every gift that is reached and presents them in one box. `done` runs when the rewards have landed, or at once
// if there are none.
void ClaimNewcomeGifts(const Action& done);
