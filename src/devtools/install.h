// Entry points of the developer tools, called by wiring.cpp.
#pragma once

void StartRunLog();
void StartMemoryLog();
void ShowGmButton();
