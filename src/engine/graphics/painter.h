// Draws the world once a frame, while somebody gave it a renderer.
#pragma once
#include <string>

#include "engine/base/geometry.h"

class DrawList;
class Renderer;

namespace Painter {

void SetRenderer(Renderer* renderer);  // none: frames run without being drawn
bool IsDrawing();                      // whether there is one
const char* InterfaceName();           // of the renderer; "Null" without one
bool HasTextureArrays();
void SetClearColor(const Color& color);  // what lies behind everything
void Invalidate();                       // draws the next frame even if it equals the last
void SetDryRun(bool isDryRun);           // for measuring: frames do everything but fill pixels
void SetCulling(bool isCulling);         // for comparing pictures with and without occlusion culling
// Paints what the game's frame leaves free of the window (letterbox.h), in the window's pixels.
void SetMargins(void (*paint)(DrawList& list, const Box& frame));
// Draws the world as it is now with every picture loaded, and saves it as a PNG or JPEG.
bool SavePicture(const std::string& file);

struct Statistics {
    int calls = 0, quads = 0;
    float fill = 0;  // the area of all quads, in screens
    size_t newTextureBytes = 0;
    int letters = 0;     // that had to be rasterised for it
    bool isNew = false;  // else it equalled the frame before and wasn't drawn
};
Statistics LastFrame();

}  // namespace Painter
