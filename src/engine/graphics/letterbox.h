// The part of the window that the game fills. It gets its shape once, at the start; when the window changes later it
// is scaled and centred, so nothing has to be laid out again. World::ScreenPixels() is its size.
#pragma once
#include "engine/graphics/geometry.h"

namespace Letterbox {

void Start(Size window);  // takes the window's shape, but no wider than 3:4
void Resize(Size window);
Size Window();
Box Frame();  // in the window's pixels

}  // namespace Letterbox
