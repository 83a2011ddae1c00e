// The orthographic camera, UI canvases, and conversion between screen and world coordinates.
#pragma once
#include "engine/scene/component.h"

class Camera final : public Component {
public:
    struct Fields {
        float size = 960;  // half the visible height, in canvas units
    } fields;
    Box viewport = {0, 0, 1, 1};  // as a fraction of the screen, from the lower left

    void OnEnable() override;
    static Ref<Camera> Main();  // the one enabled last. If null, the view is full-screen and centred on the origin
};

// Root of UI: sized to the camera's view and drawn as one group. It is moved to the camera once a frame, just before
// drawing. A nested canvas isn't moved; it only sets a draw order.
class Canvas final : public Component {
public:
    struct Fields {
        int order = 0;
    } fields;
    bool matchHeight = false;  // true: 1920 units high; false: 1080 wide

    void OnEnable() override;
    void OnDisable() override;
    void Fit();
};

// Maps the scene's canvas units to pixels, y up from the screen's lower left corner.
Matrix CameraMatrix();
// Convert between world units and device pixels (y down from the upper left corner).
Point WorldFromScreen(Point pixel);
Point ScreenFromWorld(Point position);
