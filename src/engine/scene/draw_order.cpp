#include "engine/scene/draw_order.h"

#include <algorithm>

#include "engine/scene/world.h"

namespace {

std::vector<Ref<Node>> Foremost;

bool IsForemost(const Node* node) {
    return !Foremost.empty() && std::ranges::find(Foremost, Ref<Node>(const_cast<Node*>(node))) != Foremost.end();
}
bool IsBelowFlat(const Node* node) {
    for (const Node* above = node->Parent(); above; above = above->Parent()) {
        if (above->flat) return true;
    }
    return false;
}
float AlphaWithAncestors(const Node* node) {
    float alpha = 1;
    for (; node; node = node->Parent()) alpha *= node->Alpha();
    return alpha;
}

struct Lister {
    std::vector<DrawItem>& items;
    const size_t first = items.size();
    int place = 0;

    void Add(Node* node, const DrawItem& above, bool isTop) {
        const int layer = int(node->layer);
        DrawItem item = {
            .node = node,
            .branch = !isTop && (node->order || node->flat || node->clips || node->fades || node->Alpha() < 1),
            .flat = above.flat || node->flat,
            .layer = layer ? layer : above.layer,
            .order = node->pictureOrder.value_or(above.order),
            .depth = above.flat ? 0 : above.depth + node->Depth(),
            .place = place++,
            .alpha = node->Alpha()};
        if (item.branch && node->order) item.order = *node->order;
        if (!isTop || !node->clips) items.push_back(item);
        if (!item.branch) AddChildren(item);
    }
    void AddChildren(const DrawItem& above) {
        for (Node* child = above.node->FirstChild(); child; child = child->Next()) {
            if (child->IsActive() && child->Alpha() > 0 && !IsForemost(child)) Add(child, above, false);
        }
    }
    void Sort() {
        const auto isBehind = [](const DrawItem& a, const DrawItem& b) {
            if (a.layer != b.layer) return a.layer < b.layer;
            if (a.order != b.order) return a.order < b.order;
            if (a.depth != b.depth) return a.depth > b.depth;
            return a.place < b.place;
        };
        const auto begin = items.begin() + long(first);
        if (!std::is_sorted(begin, items.end(), isBehind)) std::sort(begin, items.end(), isBehind);
    }
};

}  // namespace

void ListWorld(std::vector<DrawItem>& items) {
    Lister lister{items};
    for (const Ref<Node>& root : {World::Scene(), World::Resident()}) {
        if (root->IsActive()) lister.AddChildren({.node = &*root});
    }
    lister.Sort();
    for (const Ref<Node>& node : Foremost) {
        if (!node || !node->IsActive()) continue;
        const float alpha = AlphaWithAncestors(&*node);
        if (alpha > 0) items.push_back({.node = &*node, .branch = true, .flat = IsBelowFlat(&*node), .alpha = alpha});
    }
}

void ListBranch(const DrawItem& branch, std::vector<DrawItem>& items) {
    Lister lister{items};
    lister.Add(branch.node, {.flat = branch.flat}, true);
    lister.Sort();
}

void BringToFront(Ref<Node> node) {
    PutBack(node);
    Foremost.push_back(node);
}

void PutBack(Ref<Node> node) {
    std::erase_if(Foremost, [&](const Ref<Node>& known) { return !known || known == node; });
}
