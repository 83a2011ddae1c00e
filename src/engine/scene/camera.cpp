#include "engine/scene/camera.h"

#include <algorithm>

#include "engine/scene/registered.h"
#include "engine/scene/world.h"

namespace {

const Registered<Camera> CameraClass("Camera");
const Registered<Canvas> CanvasClass("Canvas");

Ref<Camera> Latest;
std::vector<Ref<Canvas>> Canvases;

// The camera's centre and half its visible height, in canvas units.
struct View {
    Point middle;
    float size;
    Box area;  // the viewport, in pixels
};

View CurrentView() {
    const Size pixels = World::ScreenPixels();
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return {{}, World::ScreenSize().height / 2, {0, 0, pixels.width, pixels.height}};
    const Box& part = camera->viewport;
    return {camera->node->WorldPosition() * WorldUnit,
            camera->fields.size,
            {part.x * pixels.width, part.y * pixels.height, part.width * pixels.width, part.height * pixels.height}};
}

void FitCanvases() {
    std::erase_if(Canvases, [](const Ref<Canvas>& canvas) { return !canvas; });
    for (const Ref<Canvas>& canvas : Canvases) {
        if (canvas->IsLive()) canvas->Fit();
    }
}
const FrameStep Fitting(FramePhase::Canvases, FitCanvases);

}  // namespace

void Camera::OnEnable() {
    Latest = this;
}

Ref<Camera> Camera::Main() {
    return Latest && Latest->IsLive() ? Latest : nullptr;
}

void Canvas::OnEnable() {
    node->order = fields.order;
    node->flat = true;
    if (node->Parent() && node->Parent()->GetAbove<Canvas>()) return;
    if (std::find(Canvases.begin(), Canvases.end(), Ref<Canvas>(this)) == Canvases.end()) Canvases.push_back(this);
    Fit();
}

void Canvas::OnDisable() {
    node->order.reset();
    node->flat = false;
}

void Canvas::Fit() {
    const View view = CurrentView();
    if (view.area.width <= 0 || view.area.height <= 0) return;
    const float ratio = view.area.width / view.area.height;
    const Size size = matchHeight ? Size{1920 * ratio, 1920} : Size{1080, 1080 / ratio};
    Placement placement = node->GetPlacement();
    if (placement.anchor != Anchor() || !placement.hasSize) {
        placement.anchor = {};
        placement.size = size;
        placement.hasSize = true;
        node->SetPlacement(placement);
    }
    node->SetSize(size);
    node->SetScale(2 * view.size / size.height);
    node->SetWorldPosition(view.middle / WorldUnit);
}

Matrix CameraMatrix() {
    const View view = CurrentView();
    const float scale = view.area.height / (2 * view.size);
    const Point middle = view.area.Middle() - view.middle * scale;
    return {scale, 0, 0, scale, middle.x, middle.y};
}

Point WorldFromScreen(Point pixel) {
    const auto inverse = Invert(CameraMatrix());
    if (!inverse) return {};
    return Transform(*inverse, {pixel.x, World::ScreenPixels().height - pixel.y}) / WorldUnit;
}

Point ScreenFromWorld(Point position) {
    const Point pixel = Transform(CameraMatrix(), position * WorldUnit);
    return {pixel.x, World::ScreenPixels().height - pixel.y};
}
