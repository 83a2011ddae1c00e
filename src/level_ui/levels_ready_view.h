// The pre-level popup (LevelsReadyView). It opens at home, and in the level scene as the retry popup.
#pragma once
#include <vector>

#include "foundation/prop_id.h"

void ShowRetry();              // closes all other popups
bool IsPastLastLevel();        // always false in the garden, unlike TreasureHelper::IsPastLastLevel
const char* NextLevelPopup();  // "LevelsReady", or "LevelMax" past the last level

// --- Shared by the play button and the rewarded-video button
void OpenMoreLives();
// Prepares the attempt. If the level can't be loaded, shows an error popup and returns false.
bool ReadyNextLevel(std::vector<PropID> boosters, PropID adProp = PropID::None);
