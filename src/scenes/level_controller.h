// The picture of what the next level is about, loaded before anybody looks at it.
#pragma once
#include "engine/graphics/picture.h"

namespace LevelController {

void PrepareTargetSprite();
Picture GetTargetSprite();  // none when the level can't be read

}  // namespace LevelController
