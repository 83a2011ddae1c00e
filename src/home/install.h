// Entry points of the home layer, called from wiring.cpp.
#pragma once
#include "engine/scene/routine.h"

// Must run before other layers use the Neighbours hooks it sets; the scenes behind those hooks
// needn't exist yet.
void InstallHome();

void ListenForDeepLinks();
void WatchAreaUnlocks();
Routine LoadWornOutfit();
void PrepareWardrobe();
void ReleaseWardrobe();
void SetHomeBackKey();
Routine DimRoomForLevel();
void PrepareLevelsReady();
void LoadRoomBackground();
Routine LoadMainView();
void PrepareOuterPages();
void ReleaseMainView();
Routine LoadCurrentRoom();
void RecycleCurrentRoom();
void PreloadWebps();
void ReleaseRoomThumbnails();
