// What wiring.cpp calls in this folder.
#pragma once
#include "engine/scene/routine.h"

class GameDataMgr;

void InstallTutorial();

void VerifyHomeGuide();
void AdvanceHomeGuide(GameDataMgr& run);
Routine LoadLevelGuide();
void PrepareHomeGuide();
