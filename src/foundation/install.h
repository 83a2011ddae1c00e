// Entry points of this folder, called by wiring.cpp.
#pragma once

void MigratePlayerVersion();
void ReadLaunchLink();
