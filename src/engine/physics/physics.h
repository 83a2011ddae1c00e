// Questions about what lies where, and contacts. Everything in world units.
#pragma once
#include <span>
#include <vector>

#include "engine/scene/component.h"

class Collider;

struct Hit {
    Ref<Node> node;
    Ref<Collider> collider;
    Point point, normal;
    float distance = 0;
};

using LayerMask = uint32_t;
constexpr LayerMask MaskOf(CollisionLayer layer) {
    return 1u << unsigned(layer);
}
constexpr LayerMask AllLayers = ~0u;

// The nearest first, triggers too; fills the buffer as far as there are hits and answers how many. A line that starts
// inside a collider hits it at once.
size_t CastRay(Point from, Point direction, float length, LayerMask mask, std::span<Hit> hits);
size_t CastLine(Point from, Point to, LayerMask mask, std::span<Hit> hits);

// A role of components: hears when a collider of their node begins to touch another one. One of the two nodes must have
// a Body. Disabled components hear it too.
class ContactListener {
public:
    virtual ~ContactListener() = default;
    virtual void OnContact(Ref<Node> other) = 0;
};
