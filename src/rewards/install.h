// Entry point of this folder, called by wiring.cpp.
#pragma once

void InstallRewards();
