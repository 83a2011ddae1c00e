// The part of the window that the game fills. When the window changes it keeps its shape and is scaled and centred, so
// a running scene is never laid out again. World::ScreenPixels() is its size.
#pragma once
#include "engine/base/geometry.h"

namespace Letterbox {

void Start(Size window);  // takes the window's shape, between 9:22 and 3:4. Only before a scene is built
void Resize(Size window);
bool IsOutOfShape();  // Start would give a noticeably different shape
Size Window();
Box Frame();  // in the window's pixels

}  // namespace Letterbox
