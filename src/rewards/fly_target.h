// Where a flying reward lands: the icon or button that reacts, and the world position to aim at. The two differ while
// the home's bars are sliding in or out.
#pragma once
#include "engine/scene/node.h"

struct FlyTarget {
    FlyTarget() = default;
    FlyTarget(Ref<Node> target) : node(target), position(target ? target->WorldPosition() : Point()) {}
    FlyTarget(Ref<Node> target, Point restPosition) : node(target), position(restPosition) {}
    explicit operator bool() const { return bool(node); }

    Ref<Node> node;
    Point position;
};
