// Piggy bank UI: the home button, the deposit animation after a level, the offer and help popups, and the payout.
#pragma once
#include <functional>

// Opens the popup that shows a won level's coins going into the bank; the level goes on with `done`. Returns false
// without a bank, and on the rest of a day on which it was shown while full.
bool ShowPiggyGold(std::function<void()> done);
