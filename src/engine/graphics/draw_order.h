// What lies in front: sorting layer, then order, then the depth of the world (not below a canvas), then the tree.
// A node with a layer or order of its own, a canvas, a clip and what fades take their place as one thing with all
// below.
#pragma once
#include <vector>

#include "engine/scene/node.h"

struct DrawStep {
    enum Kind : uint8_t { Show, BeginClip, EndClip, BeginFade, EndFade } kind;
    Node* node;
};

// All active nodes that can be seen, those without a picture too, from back to front. Valid until the next call.
const std::vector<DrawStep>& FindDrawOrder();
