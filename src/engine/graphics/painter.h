// Draws the world once a frame, while somebody gave it a renderer.
#pragma once
#include <string>

#include "engine/graphics/geometry.h"

class Renderer;

namespace Painter {

void SetRenderer(Renderer* renderer);  // none: frames run without being drawn
bool IsDrawing();                      // whether there is one
void SetGround(const Color& color);    // what lies behind everything
// Draws the world as it is now with every picture loaded, and saves it as a PNG.
bool SavePicture(const std::string& file);

struct Statistics {
    int calls = 0, quads = 0;  // of the last drawn frame
};
Statistics LastFrame();

}  // namespace Painter
