// The pre-level popup: at home, and as the retry form in the level's scene.
#pragma once
#include <vector>

#include "foundation/prop_id.h"

void ShowRetry();  // instead of whatever is open

// For its two ways into the level
void OpenMoreLives();
// False, and the player has been told, when the level can't be read.
bool ReadyNextLevel(std::vector<PropID> boosters, PropID adProp = PropID::None);
