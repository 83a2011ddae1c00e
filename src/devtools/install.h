// What wiring.cpp calls in this folder.
#pragma once

void StartRunLog();
void StartMemoryLog();
void ShowGmButton();
