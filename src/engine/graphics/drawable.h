// A component that can be seen.
#pragma once
#include "engine/graphics/draw_list.h"
#include "engine/scene/component.h"

class Drawable : public Component {
public:
    // `toScreen` leads from around the node's pivot to pixels.
    virtual void Draw(DrawList& list, const Matrix& toScreen) = 0;
    // Begins to load what it will show soon.
    virtual void Prepare() {}
};
