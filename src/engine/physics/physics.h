// Ray casts and contact callbacks. All positions and lengths are in world units.
#pragma once
#include <span>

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

// Fills `hits`, nearest first and including triggers, and returns the count. A ray that starts inside a collider hits
// it at distance 0.
size_t CastRay(Point from, Point direction, float length, LayerMask mask, std::span<Hit> hits);
size_t CastLine(Point from, Point to, LayerMask mask, std::span<Hit> hits);

// Interface for components: called when a collider of their node begins to touch another. One of the two nodes must
// have a Body. Disabled components are called too.
class ContactListener {
public:
    virtual ~ContactListener() = default;
    virtual void OnContact(Ref<Node> other) = 0;
};
