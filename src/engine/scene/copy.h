// Links of copied components.
#pragma once
#include "engine/scene/component.h"

// While a branch is copied: leads a link to something inside it to the same thing in the copy.
void RemapToClone(Ref<Node>& link);
Component* CloneOf(const Component* component);
template <class T>
void RemapToClone(Ref<T>& link) {
    if (Component* twin = CloneOf(link.Get())) link = static_cast<T*>(twin);
}
