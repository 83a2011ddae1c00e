// ResMgr's popup stack and mask pool. Defined here because the assets layer can't include BaseView.
#include <algorithm>

#include "assets/res_mgr.h"
#include "ui/popups/base_view.h"

const std::vector<ViewInfo>& ResMgr::ViewStack() {
    std::erase_if(_viewStack, [](const ViewInfo& info) { return !info.View; });
    return _viewStack;
}

ViewInfo ResMgr::PeekViewStack() {
    return ViewStack().empty() ? ViewInfo() : _viewStack.back();
}

ViewInfo ResMgr::PopViewStack() {
    const ViewInfo top = PeekViewStack();
    if (top) _viewStack.pop_back();
    return top;
}

ViewInfo ResMgr::RemoveFromViewStack(const BaseView* view) {
    const auto found = std::ranges::find(ViewStack(), view, [](const ViewInfo& info) { return info.View.Get(); });
    if (found == _viewStack.end()) return {};
    const ViewInfo info = *found;
    _viewStack.erase(found);
    return info;
}

Ref<Node> ResMgr::PopMaskStack() {
    std::erase_if(_maskStack, [](const Ref<Node>& mask) { return !mask; });
    if (_maskStack.empty()) return nullptr;
    const Ref<Node> mask = _maskStack.back();
    _maskStack.pop_back();
    return mask;
}
