// Links of copied components.
#pragma once
#include "engine/scene/component.h"

// While a branch is copied: leads a link to something inside it to the same thing in the copy.
void FollowTwin(Ref<Node>& link);
Component* TwinOf(const Component* component);
template <class T>
void FollowTwin(Ref<T>& link) {
    if (Component* twin = TwinOf(link.Get())) link = static_cast<T*>(twin);
}
