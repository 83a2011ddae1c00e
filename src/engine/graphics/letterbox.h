// Letterboxing. A scene keeps its aspect ratio; if the window changes, it is scaled and centred, so no new layout
// is needed. World::ScreenPixels() is its size.
#pragma once
#include "engine/base/geometry.h"

namespace Letterbox {

void Start(Size window);  // takes the window's aspect ratio, between 9:22 and 3:4; only between scenes
void Resize(Size window);
bool IsOutOfShape();  // Start would give a noticeably different shape
Size Window();
Box Frame();  // in the window's pixels

}  // namespace Letterbox
