// What wiring.cpp calls in this folder.
#pragma once
#include "engine/scene/routine.h"

Routine LoadBallViews();
