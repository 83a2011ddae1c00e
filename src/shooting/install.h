// Entry points of this folder, called from wiring.cpp.
#pragma once

void InstallShooting();
