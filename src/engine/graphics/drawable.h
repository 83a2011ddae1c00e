// A component that can be seen, or that says how its branch is drawn.
#pragma once
#include "engine/graphics/draw_list.h"
#include "engine/scene/component.h"

class Drawable : public Component {
public:
    // `toScreen` leads from around the node's pivot to pixels.
    virtual void Draw(DrawList&, const Matrix&) {}
    // By what its node and the nodes below are sorted that say nothing themselves.
    virtual std::optional<int> Order() const { return {}; }
    // Canvas: the branch is drawn as one thing, its depth doesn't matter. Clip: it is also cut to the node's box.
    enum class Scope : uint8_t { Node, Canvas, Clip };
    virtual Scope GetScope() const { return Scope::Node; }
};
