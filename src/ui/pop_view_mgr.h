// What popups leave behind for the next scene: which are open, and idle ones with their dark grounds, parked out of
// sight.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "ui/base_view.h"

struct ViewInfo {
    Ref<BaseView> View;
    std::string ViewName;
    explicit operator bool() const { return !ViewName.empty(); }
};

class PopViewMgr : public Component {
public:
    static PopViewMgr& Get();  // resident, made when first asked for

    std::vector<ViewInfo> Views;  // open ones, the newest last
    ViewInfo PopView();           // takes the newest off; empty when there is none
    const ViewInfo* PeekView() const { return Views.empty() ? nullptr : &Views.back(); }

    void MaskConclude(Ref<Node> mask);
    Ref<Node> TakeMask();  // none when none is idle
    void ViewConclude(Ref<Node> view);

private:
    static inline Ref<PopViewMgr> Instance;
    std::vector<Ref<Node>> _masks;
};
