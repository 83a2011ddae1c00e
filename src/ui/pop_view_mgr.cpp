#include "ui/pop_view_mgr.h"

#include "engine/graphics/image.h"
#include "engine/scene/layout.h"
#include "engine/scene/world.h"

PopViewMgr& PopViewMgr::Get() {
    if (!Instance) {
        const Ref<Node> node = Node::Make("PopViewMgr", World::Resident());
        Instance = node->Add<PopViewMgr>();
    }
    return *Instance;
}

ViewInfo PopViewMgr::PopView() {
    if (Views.empty()) return {};
    ViewInfo top = Views.back();
    Views.pop_back();
    return top;
}

void PopViewMgr::MaskConclude(Ref<Node> mask) {
    if (!mask) return;
    if (const Ref<Image> image = mask->Get<Image>()) image->fields.color = Rgb(0x000000, 0);
    const Ref<Node> bars = mask->Find("Top/TopNode");
    if (const Ref<LayoutGroup> row = bars ? bars->Get<LayoutGroup>() : nullptr) row->SetEnabled(false);
    mask->SetOn(false);
    mask->SetParent(node, Keep::Local);
    _masks.push_back(mask);
}

Ref<Node> PopViewMgr::TakeMask() {
    while (!_masks.empty()) {
        const Ref<Node> mask = _masks.back();
        _masks.pop_back();
        if (mask) return mask;
    }
    return nullptr;
}

void PopViewMgr::ViewConclude(Ref<Node> view) {
    view->SetOn(false);
    view->SetParent(node, Keep::Local);
}
