// What is drawn without being a picture of its own, and what cuts others.
#pragma once
#include <vector>

#include "engine/graphics/drawable.h"
#include "engine/graphics/picture.h"

// Cuts the nodes below to its node's box.
class Clipping final : public Component {
public:
    void OnEnable() override { node->clips = true; }
    void OnDisable() override { node->clips = false; }
};

// A path that code reads, drawn when it has a picture.
class Line final : public Drawable {
public:
    struct Fields {
        std::vector<Point> points;  // canvas units around the node's pivot
        Picture picture;
        float width = 10, repeat = 0;  // the picture comes again every `repeat` units; 0: once over all
        Color color, endColor;
        bool additive = false;
    } fields;
    std::vector<Point> WorldPoints() const;  // in world units

    void Draw(DrawList& list, const Matrix& toScreen) override;
};

// Darkens its node's box but for round lights, in place of the node's Image, whose colour is multiplied. Lights unite.
class Spotlights final : public Drawable {
public:
    struct Light {
        Point middle;  // from the middle of the box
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
