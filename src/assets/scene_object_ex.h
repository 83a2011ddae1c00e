// Helpers for subtrees of nodes.
#pragma once
#include "engine/scene/node.h"

namespace SceneObjectEx {

// Moves a subtree to a sorting layer, including children that have their own layer.
inline void SetObjectLayerName(Node& root, DrawLayer layer) {
    root.layer = layer;
    for (Node* child = root.FirstChild(); child; child = child->Next()) SetObjectLayerName(*child, layer);
}

}  // namespace SceneObjectEx
