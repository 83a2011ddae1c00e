#include "engine/graphics/camera.h"

#include <vector>

#include "engine/scene/registered.h"
#include "engine/scene/world.h"

namespace {

const Registered<Camera> camera("Camera");
const Registered<Canvas> canvas("Canvas");

constexpr float WorldUnit = 100;

std::vector<Camera*> Cameras;
std::vector<Canvas*> Canvases;

// How many canvas units of the scene are one of the screen.
float ViewScale() {
    return Cameras.empty() ? 1 : 2 * Cameras.front()->fields.size / World::ScreenSize().height;
}

Point ViewMiddle() {
    return Cameras.empty() ? Point() : Cameras.front()->node->WorldPosition();
}

}  // namespace

void PlaceCanvases() {
    for (Canvas* canvas : Canvases) {
        Node& node = *canvas->node;
        if (node.Parent() && node.Parent()->GetAbove<Canvas>()) continue;
        node.SetWorldPosition(ViewMiddle());
        node.SetScale(ViewScale());
    }
}

void Camera::OnEnable() {
    Cameras.push_back(this);
}
void Camera::OnDisable() {
    std::erase(Cameras, this);
}
void Canvas::OnEnable() {
    Canvases.push_back(this);
}
void Canvas::OnDisable() {
    std::erase(Canvases, this);
}

Matrix SceneToScreen() {
    const float scale = 1 / ViewScale();
    return PlaceMatrix(ViewMiddle() * (-WorldUnit * scale), 0, {scale, scale});
}

Point WorldToScreen(Point world) {
    return Transform(SceneToScreen(), world * WorldUnit);
}
Point ScreenToWorld(Point screen) {
    return ViewMiddle() + screen * (ViewScale() / WorldUnit);
}
