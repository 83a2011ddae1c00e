// How the scene comes to the screen: cameras look at the world, canvases stand before the camera.
#pragma once
#include "engine/graphics/drawable.h"

// The first live one shows the world.
class Camera final : public Component {
public:
    struct Fields {
        float size = 960;  // half the height that it sees, in canvas units
    } fields;
    float Size() const { return fields.size / 100; }  // in world units, as code sets it
    void SetSize(float size) { fields.size = size * 100; }

    void OnEnable() override;
    void OnDisable() override;
};

// Once a frame, just before drawing, it takes its place before the camera and its size, unless it lies within another
// canvas.
class Canvas final : public Drawable {
public:
    struct Fields {
        int order = 0;  // canvases are drawn one over the other
    } fields;
    std::optional<int> Order() const override { return fields.order; }
    Scope GetScope() const override { return Scope::Canvas; }
    void OnEnable() override;
    void OnDisable() override;
};

// Between world units and canvas units of the screen around its middle, as the camera stands now.
Point WorldToScreen(Point world);
Point ScreenToWorld(Point screen);
Matrix SceneToScreen();  // both in canvas units
void PlaceCanvases();
