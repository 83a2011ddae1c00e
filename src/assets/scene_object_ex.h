#pragma once
#include "engine/scene/node.h"

namespace SceneObjectEx {

// Moves a whole branch to a sorting layer, also the children that have a layer of their own.
inline void SetObjectLayerName(Node& root, DrawLayer layer) {
    root.layer = layer;
    for (Node* child = root.FirstChild(); child; child = child->Next()) SetObjectLayerName(*child, layer);
}

}  // namespace SceneObjectEx
