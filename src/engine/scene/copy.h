// Remaps the references in a component's `fields` when a subtree is cloned (Node::Copy).
#pragma once
#include "engine/scene/component.h"

// Call only during a copy. A reference into the source subtree is redirected to the clone; others are unchanged.
void RemapToClone(Ref<Node>& link);
Component* CloneOf(const Component* component);
template <class T>
void RemapToClone(Ref<T>& link) {
    if (Component* clone = CloneOf(link.Get())) link = static_cast<T*>(clone);
}
