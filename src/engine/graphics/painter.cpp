#include "engine/graphics/painter.h"

#include "engine/graphics/camera.h"
#include "engine/graphics/draw_order.h"
#include "engine/graphics/drawable.h"
#include "engine/graphics/picture.h"
#include "engine/graphics/renderer.h"
#include "engine/scene/world.h"

namespace {

Renderer* Target = nullptr;
Color Ground = Rgb(0x2a0f33);

DrawList& List() {
    static DrawList list;
    return list;
}

Matrix ScreenToPixels(Size pixels) {
    const Size screen = World::ScreenSize();
    const float scale = std::min(pixels.width / screen.width, pixels.height / screen.height);
    return PlaceMatrix({pixels.width / 2, pixels.height / 2}, 0, {scale, scale});
}

void Draw() {
    Pictures::Update(*Target);
    DrawList& list = List();
    const Size pixels = Target->Screen();
    const Matrix view = Multiply(ScreenToPixels(pixels), SceneToScreen());
    list.Begin(pixels);
    for (const auto& [kind, node] : FindDrawOrder()) {
        if (kind == DrawStep::Show) {
            Matrix toScreen;
            bool placed = false;
            for (Component* c = node->FirstComponent(); c; c = c->Next()) {
                if (!c->Class().draws || !c->IsLive()) continue;
                if (!std::exchange(placed, true)) toScreen = Multiply(view, node->ToWorld());
                static_cast<Drawable*>(c)->Draw(list, toScreen);
            }
        } else if (kind == DrawStep::BeginClip) {
            list.PushClip(Multiply(view, node->ToWorld()), node->LocalBox());
        } else if (kind == DrawStep::EndClip) {
            list.PopClip();
        } else if (kind == DrawStep::BeginFade) {
            list.BeginGroup();
        } else {
            list.EndGroup(node->Alpha());
        }
    }
    Target->Draw(list, Ground, {});
}

void DrawFrame() {
    PlaceCanvases();
    if (!Target) return;
    Draw();
    Target->Show();
}

const FrameStep drawFrame(FramePhase::Drawing, &DrawFrame);

}  // namespace

namespace Painter {

void SetRenderer(Renderer* renderer) {
    Target = renderer;
}
void SetGround(const Color& color) {
    Ground = color;
}

bool SavePicture(const std::string& file) {
    if (!Target) return false;
    do {
        Draw();
    } while (Pictures::Finish(*Target));
    return Target->SavePng(file);
}

Statistics LastFrame() {
    return {int(List().Commands().size()), int(List().Vertices().size() / 4)};
}

}  // namespace Painter
