/*
 * Parks unused masks and cached popups by switching them off and moving them under a resident
 * node. A mask is also reset first, because a later popup takes it over as it was left.
 */
#include "ui/popups/pop_view_mgr.h"

#include "engine/clips/tween.h"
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

void PopViewMgr::MaskConclude(Ref<Node> mask) {
    if (const Ref<Image> image = mask->Get<Image>()) {
        KillTweens(image);  // they would fade the mask of the next popup
        // The next popup's fade then starts from a clear screen.
        image->fields.color.alpha = 0;
    }
    const Ref<Node> bars = mask->Find("Top/TopNode");
    if (const Ref<LayoutGroup> row = bars ? bars->Get<LayoutGroup>() : nullptr) row->SetEnabled(false);
    mask->SetOn(false);
    mask->SetParent(node, Keep::Local);
}

void PopViewMgr::ViewConclude(Ref<Node> view) {
    view->SetOn(false);
    view->SetParent(node, Keep::Local);
}
