// Shape components: a clip rectangle, a path and a spotlight overlay.
#pragma once
#include <vector>

#include "engine/graphics/drawable.h"

// Clips the node's descendants to its box.
class Clipping final : public Component {
public:
    void OnEnable() override { node->clips = true; }
    void OnDisable() override { node->clips = false; }
};

// A path for code to read. It isn't drawn.
class Line final : public Component {
public:
    struct Fields {
        std::vector<Point> points;  // canvas units around the node's pivot
    } fields;
    std::vector<Point> WorldPoints() const;  // in world units
};

// Darkens its node's box except for round lights, which may overlap. Replaces the node's Image and multiplies its
// colour.
class Spotlights final : public Drawable {
public:
    struct Light {
        Point middle;  // relative to the box's centre
        float radius = 0;
    };
    struct Fields {
        Color color = CurrentTheme.backdrop;
        std::vector<Light> lights;  // at most DrawList::MaxHoles
    } fields;
    void OnEnable() override { ReplaceImage(true); }
    void OnDisable() override { ReplaceImage(false); }
    void Draw(DrawList& list, const Matrix& toScreen) override;

private:
    void ReplaceImage(bool replace);
};
bool ReadValue(const Value& from, Spotlights::Light& to);  // [x, y, radius]
