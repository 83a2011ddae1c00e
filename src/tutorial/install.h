// Entry points of the tutorial layer, called from wiring.cpp.
#pragma once
#include "engine/scene/routine.h"

class GameDataMgr;

void InstallTutorial();

void VerifyHomeGuide();
void AdvanceHomeGuide(GameDataMgr& attempt);
Routine LoadLevelGuide();
void PrepareHomeGuide();
