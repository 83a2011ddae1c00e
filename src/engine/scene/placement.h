// A node's local transform, anchor and size, as templates give them. Canvas units, y up.
#pragma once
#include "engine/base/geometry.h"

inline constexpr float WorldUnit = 100;  // in canvas units

struct Anchor {
    Point place = {0.5f, 0.5f};  // within the parent's rectangle, 0 to 1 from the lower left
    bool stretchX = false, stretchY = false;
    bool operator==(const Anchor&) const = default;
};

struct Insets {
    float left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const Insets&) const = default;
};

struct Placement {
    Point at;         // the pivot's offset from the anchor
    float depth = 0;  // world units; smaller is in front
    Point scale = {1, 1};
    float rotation = 0;  // degrees, counter-clockwise
    Point pivot = {0.5f, 0.5f};
    Anchor anchor;
    Insets inset;  // margins of stretched sides
    Size size;
    bool hasSize = false;  // false: sized to its content
};
