#include "engine/graphics/painter.h"

#include "engine/graphics/drawable.h"
#include "engine/graphics/glyph_pages.h"
#include "engine/graphics/picture.h"
#include "engine/graphics/renderer.h"
#include "engine/scene/camera.h"
#include "engine/scene/draw_order.h"
#include "engine/scene/world.h"

namespace {

Renderer* Target = nullptr;
Color Ground = Rgb(0x2a0f33);

DrawList& List() {
    static DrawList list;
    return list;
}

class ScenePainter {
public:
    ScenePainter(DrawList& list, std::vector<DrawItem>& items) : _list(list), _items(items), _view(CameraMatrix()) {}

    void DrawWorld() {
        const Ref<Camera> camera = Camera::Main();
        const bool isPart = camera && camera->viewport != Box{0, 0, 1, 1};
        const Size screen = _list.Screen();
        if (isPart) _list.PushClip({screen.width, 0, 0, screen.height, 0, 0}, camera->viewport);
        _items.clear();
        ListWorld(_items);
        DrawFrom(0);
        if (isPart) _list.PopClip();
    }

private:
    void DrawFrom(size_t first) {
        const size_t end = _items.size();
        for (size_t i = first; i < end; i++) {
            if (_items[i].branch) {
                DrawBranch(DrawItem(_items[i]));
            } else {
                DrawNode(*_items[i].node);
            }
        }
        _items.resize(first);
    }
    void DrawBranch(const DrawItem& branch) {
        Node& node = *branch.node;
        const size_t first = _items.size();
        if (node.Alpha() < 1) _list.BeginGroup();
        if (node.clips) {
            DrawNode(node);
            _list.PushClip(Multiply(_view, node.ToWorld()), node.LocalBox());
        }
        ListBranch(branch, _items);
        DrawFrom(first);
        if (node.clips) _list.PopClip();
        if (node.Alpha() < 1) _list.EndGroup(node.Alpha());
    }
    void DrawNode(Node& node) {
        Matrix toScreen;
        bool placed = false;
        for (Component* c = node.FirstComponent(); c; c = c->Next()) {
            if (!c->Class().draws || !c->IsLive()) continue;
            if (!std::exchange(placed, true)) toScreen = Multiply(_view, node.ToWorld());
            static_cast<Drawable*>(c)->Draw(_list, toScreen);
        }
    }

    DrawList& _list;
    std::vector<DrawItem>& _items;
    const Matrix _view;
};

void Draw() {
    static std::vector<DrawItem> items;
    Pictures::Update(*Target);
    List().Begin(World::ScreenPixels());
    ScenePainter(List(), items).DrawWorld();
    Target->Draw(List(), Ground, AllGlyphPages().Update(*Target));
}

void DrawFrame() {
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
bool IsDrawing() {
    return Target;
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
