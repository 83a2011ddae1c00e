// Startup hook of this folder, called by wiring.cpp.
#pragma once

void InstallAssets();
