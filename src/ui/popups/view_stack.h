// The open popups and the unused masks. They survive scene changes.
#pragma once
#include <string>
#include <vector>

#include "core/singleton.h"
#include "ui/popups/base_view.h"

struct ViewInfo {  // an open popup
    Ref<BaseView> View;
    std::string ViewName;
    explicit operator bool() const { return !ViewName.empty(); }
};

class ViewStack : public Singleton<ViewStack> {
public:
    const std::vector<ViewInfo>& Views();  // newest last. Drops entries whose popup was destroyed
    void PushViewStack(ViewInfo info) { _views.push_back(std::move(info)); }
    ViewInfo PopViewStack();  // Pop and Peek return an empty ViewInfo if the stack is empty
    ViewInfo PeekViewStack();
    ViewInfo RemoveFromViewStack(const BaseView* view);  // at any depth
    int ReturnViewCount() { return int(Views().size()); }
    void EnsureStackIsNull() { _views.clear(); }

    void PushMaskStack(Ref<Node> mask) { _masks.push_back(mask); }
    Ref<Node> PopMaskStack();  // null when there is none

private:
    std::vector<ViewInfo> _views;
    std::vector<Ref<Node>> _masks;
};
