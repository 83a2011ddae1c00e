// The door into every level, at home and for another try in the level's scene.
#pragma once
#include <vector>

#include "foundation/prop_id.h"

void ShowRetry();  // instead of whatever is open

// For those who lead into the level from here
void OpenMoreLives();
// False, and the player has been told, when the level can't be read.
bool ReadyNextLevel(std::vector<PropID> boosters, PropID adProp = PropID::None);
