#include "engine/graphics/draw_order.h"

#include <algorithm>

#include "engine/graphics/drawable.h"
#include "engine/scene/world.h"

namespace {

struct Item {
    int layer, order;
    float depth;
    uint32_t place;  // by tree order
    Node* node;
    int inner = 0;  // order of what lies below and says nothing itself
    Drawable::Scope scope = Drawable::Scope::Node;
    bool branch = false, inCanvas = false;

    bool operator<(const Item& other) const {  // lies behind it
        if (layer != other.layer) return layer < other.layer;
        if (order != other.order) return order < other.order;
        if (depth != other.depth) return depth > other.depth;
        return place < other.place;
    }
};

class Sorter {
public:
    const std::vector<DrawStep>& Run() {
        _steps.clear();
        _items.clear();
        for (const Ref<Node>& root : {World::Scene(), World::Resident()}) Collect(*root, 0, root->Depth(), false);
        ShowFrom(0);
        return _steps;
    }

private:
    // Layers that only say what a collider belongs to are no layers here.
    static int LayerOf(const Node& node) { return node.layer > Layer::PopUIEffect ? 0 : int(node.layer); }

    void Collect(Node& node, int order, float depth, bool inCanvas) {
        if (!node.IsActive() || node.Alpha() <= 0) return;
        Drawable::Scope scope = Drawable::Scope::Node;
        std::optional<int> own, canvas;
        for (Component* c = node.FirstComponent(); c; c = c->Next()) {
            if (!c->Class().draws || !c->IsEnabled()) continue;
            const auto* drawable = static_cast<const Drawable*>(c);
            const Drawable::Scope one = drawable->GetScope();
            scope = std::max(scope, one);
            if (const auto given = drawable->Order()) (one == Drawable::Scope::Canvas ? canvas : own) = given;
        }
        const int layer = LayerOf(node), inherited = own.value_or(order);
        const auto place = uint32_t(_items.size());
        if (scope == Drawable::Scope::Node && !layer && !node.order && !node.fades && node.Alpha() >= 1) {
            _items.push_back({layer, inherited, depth, place, &node});
            CollectBelow(node, inherited, depth, inCanvas);
            return;
        }
        const int number = node.order ? *node.order : canvas.value_or(inherited);
        inCanvas |= canvas.has_value();
        _items.push_back({layer, number, depth, place, &node, own.value_or(0), scope, true, inCanvas});
    }

    void CollectBelow(Node& node, int order, float depth, bool inCanvas) {
        for (Node* child = node.FirstChild(); child; child = child->Next()) {
            Collect(*child, order, inCanvas ? 0 : depth + child->Depth(), inCanvas);
        }
    }

    void ShowFrom(size_t first) {
        const auto begin = _items.begin() + std::ptrdiff_t(first);
        if (!std::is_sorted(begin, _items.end())) std::sort(begin, _items.end());
        const size_t end = _items.size();
        for (size_t i = first; i < end; i++) {
            if (_items[i].branch) {
                ShowBranch(Item(_items[i]));
            } else {
                _steps.push_back({DrawStep::Show, _items[i].node});
            }
        }
        _items.resize(first);
    }

    void ShowBranch(const Item& item) {
        Node& node = *item.node;
        const bool fades = node.Alpha() < 1, clips = item.scope == Drawable::Scope::Clip;
        const float depth = item.inCanvas ? 0 : item.depth;
        if (fades) _steps.push_back({DrawStep::BeginFade, &node});
        const size_t first = _items.size();
        if (clips) {
            _steps.push_back({DrawStep::Show, &node});
            _steps.push_back({DrawStep::BeginClip, &node});
        } else {
            _items.push_back({0, item.inner, depth, 0, &node});
        }
        CollectBelow(node, item.inner, depth, item.inCanvas);
        ShowFrom(first);
        if (clips) _steps.push_back({DrawStep::EndClip, &node});
        if (fades) _steps.push_back({DrawStep::EndFade, &node});
    }

    std::vector<DrawStep> _steps;
    std::vector<Item> _items;
};

}  // namespace

const std::vector<DrawStep>& FindDrawOrder() {
    static Sorter sorter;
    return sorter.Run();
}
