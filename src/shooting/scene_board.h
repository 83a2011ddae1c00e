// The aim in the level's scene, by physics ray casts.
#pragma once
#include <vector>

#include "shooting/aim_path.h"

AimPath TraceInScene(Point from, Point direction);

constexpr float LaserLength = 100;  // beyond the board
// The cells of the on-screen balls that the laser strikes within `reach`.
void StartWipeLineSkill(Point from, Point direction, float reach, std::vector<int>& cells);
