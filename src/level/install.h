// What wiring.cpp calls in this folder.
#pragma once

void InstallLevel();

void SetLevelBackKey();
void LoadNextLevelFile();
