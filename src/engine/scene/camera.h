// What of the scene is seen, and the canvases that stand before it.
#pragma once
#include "engine/scene/component.h"

class Camera final : public Component {
public:
    struct Fields {
        float size = 960;  // half the height that it sees, in canvas units
    } fields;
    Box viewport = {0, 0, 1, 1};  // the part of the screen that it fills, from the lower left

    void OnEnable() override;
    static Ref<Camera> Main();  // the latest. None: all of the screen's middle is seen
};

// As large as what the camera sees, and drawn as one thing. It takes its place before the camera once a frame, just
// before drawing; below another canvas it stays where it is and only has an order.
class Canvas final : public Component {
public:
    struct Fields {
        int order = 0;
    } fields;
    bool matchHeight = false;  // it is 1920 units high then, else 1080 wide

    void SetOrder(int order);
    void OnEnable() override;
    void OnDisable() override;
    void Fit();
};

// Canvas units of the scene to pixels, y up from the screen's lower left corner.
Matrix CameraMatrix();
// Pixels as devices count them, y down from the upper left corner, to world units and back.
Point WorldFromScreen(Point pixel);
Point ScreenFromWorld(Point position);
