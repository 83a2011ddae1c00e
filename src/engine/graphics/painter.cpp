#include "engine/graphics/painter.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/graphics/batching.h"
#include "engine/graphics/drawable.h"
#include "engine/graphics/glyph_pages.h"
#include "engine/graphics/letterbox.h"
#include "engine/graphics/occlusion.h"
#include "engine/graphics/picture_cache.h"
#include "engine/graphics/renderer.h"
#include "engine/scene/camera.h"
#include "engine/scene/draw_order.h"
#include "engine/scene/world.h"

namespace {

Renderer* Target = nullptr;
std::optional<Color> ClearColor;  // else the theme's backdrop
bool IsDryRun = false, IsCulling = true;
DrawData Batched;
Painter::Statistics Last;
void (*PaintMargins)(DrawList&, const Box&) = nullptr;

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
        if (node.clips && IsOffScreen(node)) return;  // so that its pictures are not loaded either
        const size_t first = _items.size();
        if (branch.alpha < 1) _list.BeginGroup();
        if (node.clips) {
            DrawNode(node);
            _list.PushClip(Multiply(_view, node.ToWorld()), node.LocalBox());
        }
        ListBranch(branch, _items);
        DrawFrom(first);
        if (node.clips) _list.PopClip();
        if (branch.alpha < 1) _list.EndGroup(branch.alpha);
    }
    bool IsOffScreen(const Node& node) const {
        const Matrix matrix = Multiply(_view, node.ToWorld());
        const Box box = node.LocalBox();
        const Point middle = Transform(matrix, box.Middle());
        const float reachX = (std::abs(matrix.xx) * box.width + std::abs(matrix.xy) * box.height - 1) / 2;
        const float reachY = (std::abs(matrix.yx) * box.width + std::abs(matrix.yy) * box.height - 1) / 2;
        const Size screen = _list.Screen();
        return middle.x + reachX < 0 || middle.x - reachX > screen.width || middle.y + reachY < 0 ||
               middle.y - reachY > screen.height;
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

// Copy of the frame on screen, so that an identical one can be skipped.
class ShownFrame {
public:
    bool Equals(const DrawData& frame) const {
        const auto sameCommand = [](const Command& a, const Command& b) {
            return a.kind == b.kind && a.program == b.program && a.texture == b.texture && a.count == b.count;
        };
        return _screen == frame.screen && _textureChanges == Target->TextureChanges() &&
               SameBytes<Vertex>(_vertices, frame.vertices) && SameBytes<Circle>(_holes, frame.holes) &&
               std::ranges::equal(_commands, frame.commands, sameCommand);
    }
    void Set(const DrawData& frame) {
        _screen = frame.screen;
        _textureChanges = Target->TextureChanges();
        _vertices.assign(frame.vertices.begin(), frame.vertices.end());
        _commands.assign(frame.commands.begin(), frame.commands.end());
        _holes.assign(frame.holes.begin(), frame.holes.end());
    }
    void Forget() { _screen = {}; }

private:
    template <class T>
    static bool SameBytes(std::span<const T> a, std::span<const T> b) {
        return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size_bytes()) == 0);
    }

    Size _screen;
    int _textureChanges = 0;
    std::vector<Vertex> _vertices;
    std::vector<Command> _commands;
    std::vector<Circle> _holes;
} Shown;

float FillOf(const DrawData& frame) {
    double area = 0;
    for (size_t i = 0; i < frame.vertices.size(); i += 4) {
        Point corners[4];  // what lies off the screen costs nothing
        for (size_t k = 0; k < 4; k++) {
            const Vertex& vertex = frame.vertices[i + k];
            corners[k] = {std::clamp(vertex.x, 0.f, frame.screen.width),
                          std::clamp(vertex.y, 0.f, frame.screen.height)};
        }
        const Point one = corners[2] - corners[0], other = corners[3] - corners[1];
        area += std::abs(Cross(one, other)) / 2;
    }
    return float(area / (frame.screen.width * frame.screen.height));
}

// Returns whether the frame differs from the last one.
bool Draw(bool withPixels) {
    static std::vector<DrawItem> items;
    static Occlusion occlusion;
    static Batching batching;
    AllGlyphPages().BeginFrame();
    PictureCache::Get().Update(*Target);
    List().Begin(World::ScreenPixels());
    ScenePainter(List(), items).DrawWorld();
    static DrawList margins;
    const Box frame = Letterbox::Frame();
    margins.Begin(Letterbox::Window());
    if (PaintMargins && margins.Screen() != List().Screen()) PaintMargins(margins, frame);
    Last.letters = AllGlyphPages().NewGlyphs();
    const std::vector<int>& glyphPages = AllGlyphPages().Update(*Target);
    const DrawData culled = IsCulling ? occlusion.Cull(List()) : DrawData::Of(List());
    Last.isNew = !Shown.Equals(culled);
    if (!Last.isNew) return false;
    Shown.Set(culled);
    Batched = IsCulling ? batching.Merge(culled) : culled;
    if (withPixels)
        Target->Draw(Batched, ClearColor.value_or(CurrentTheme.backdrop), glyphPages, DrawData::Of(margins),
                     {frame.x, frame.y});
    return true;
}

void DrawFrame() {
    if (Target && Draw(!IsDryRun) && !IsDryRun) Target->Show();
}

const FrameStep drawFrame(FramePhase::Drawing, &DrawFrame);

}  // namespace

namespace Painter {

void SetRenderer(Renderer* renderer) {
    Target = renderer;
    Invalidate();
}
void SetDryRun(bool isDryRun) {
    IsDryRun = isDryRun;
    Invalidate();
}
void SetCulling(bool isCulling) {
    IsCulling = isCulling;
}
void Invalidate() {
    Shown.Forget();
}
const char* InterfaceName() {
    return Target ? Target->InterfaceName() : "Null";
}

bool HasTextureArrays() {
    return Target && Target->HasTextureArrays();
}

bool IsDrawing() {
    return Target;
}
void SetClearColor(const Color& color) {
    ClearColor = color;
    Invalidate();
}

void SetMargins(void (*paint)(DrawList&, const Box&)) {
    PaintMargins = paint;
}

bool SavePicture(const std::string& file) {
    if (!Target) return false;
    do {
        Draw(false);
    } while (PictureCache::Get().Finish(*Target) || Last.letters > 0);
    Invalidate();
    Draw(true);
    return Target->SavePicture(file);
}

Statistics LastFrame() {
    Last.calls = int(Batched.commands.size());
    Last.quads = int(Batched.vertices.size() / 4);
    Last.newTextureBytes = PictureCache::Get().NewBytes();
    Last.fill = FillOf(Batched);
    return Last;
}

}  // namespace Painter
