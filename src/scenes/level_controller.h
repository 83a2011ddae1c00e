// The picture of what the next level is about, loaded before anybody looks at it.
#pragma once
#include "engine/graphics/image.h"

namespace LevelController {

void PrepareTargetSprite();
Picture GetTargetSprite();       // none when the level can't be read
void ShowTarget(Image& target);  // on a "ui/GoalPicture"

}  // namespace LevelController
