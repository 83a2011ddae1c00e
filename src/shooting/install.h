// What wiring.cpp calls in this folder.
#pragma once

void InstallShooting();
