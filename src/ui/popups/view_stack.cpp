#include "ui/popups/view_stack.h"

#include <algorithm>

const std::vector<ViewInfo>& ViewStack::Views() {
    std::erase_if(_views, [](const ViewInfo& info) { return !info.View; });
    return _views;
}

ViewInfo ViewStack::PeekViewStack() {
    return Views().empty() ? ViewInfo() : _views.back();
}

ViewInfo ViewStack::PopViewStack() {
    const ViewInfo top = PeekViewStack();
    if (top) _views.pop_back();
    return top;
}

ViewInfo ViewStack::RemoveFromViewStack(const BaseView* view) {
    const auto found = std::ranges::find(Views(), view, [](const ViewInfo& info) { return info.View.Get(); });
    if (found == _views.end()) return {};
    const ViewInfo info = *found;
    _views.erase(found);
    return info;
}

Ref<Node> ViewStack::PopMaskStack() {
    std::erase_if(_masks, [](const Ref<Node>& mask) { return !mask; });
    if (_masks.empty()) return nullptr;
    const Ref<Node> mask = _masks.back();
    _masks.pop_back();
    return mask;
}
