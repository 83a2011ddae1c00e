// Entry points of this folder, called from wiring.cpp.
#pragma once
#include "engine/scene/routine.h"

Routine LoadBallViews();
