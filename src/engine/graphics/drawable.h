// Base of components that draw.
#pragma once
#include "engine/graphics/draw_list.h"
#include "engine/scene/component.h"

class Drawable : public Component {
public:
    // `toScreen` maps the node's local space to screen pixels.
    virtual void Draw(DrawList& list, const Matrix& toScreen) = 0;
    // Preloads what it will draw.
    virtual void Prepare() {}
};
