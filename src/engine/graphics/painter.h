// Draws the scene once a frame: builds the draw list, culls and batches it, and passes it to the renderer.
#pragma once
#include <string>

#include "engine/base/geometry.h"

class DrawList;
class Renderer;

namespace Painter {

void SetRenderer(Renderer* renderer);  // null: frames run without being drawn
bool IsDrawing();                      // whether a renderer is set
const char* InterfaceName();           // of the renderer; "Null" without one
bool HasTextureArrays();
void SetClearColor(const Color& color);
void Invalidate();                // draws the next frame even if it equals the last
void SetDryRun(bool isDryRun);    // for benchmarks: does everything but fill pixels
void SetCulling(bool isCulling);  // for comparing pictures with and without occlusion culling and batching
// Sets the callback that paints the letterbox margins (letterbox.h), in window pixels.
void SetMargins(void (*paint)(DrawList& list, const Box& frame));
// Screenshot: waits for all pictures to load, draws the scene and saves it as PNG or JPEG.
bool SavePicture(const std::string& file);

struct Statistics {
    int calls = 0, quads = 0;
    float fill = 0;  // the area of all quads, in screens
    size_t newTextureBytes = 0;
    int letters = 0;     // glyphs rasterised in this frame
    bool isNew = false;  // false: identical to the previous frame, so not drawn
};
Statistics LastFrame();

}  // namespace Painter
