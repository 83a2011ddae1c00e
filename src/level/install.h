// Entry points of this folder, called from wiring.cpp.
#pragma once

void InstallLevel();

void SetLevelBackKey();
void LoadNextLevelFile();
