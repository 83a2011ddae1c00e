// The goal icon of the next level: preloads and shows it.
#pragma once
#include "engine/graphics/image.h"

namespace LevelController {

void PrepareTargetSprite();
Picture GetTargetSprite();       // null if the level can't be read
void ShowTarget(Image& target);  // on a "ui/GoalPicture"

}  // namespace LevelController
