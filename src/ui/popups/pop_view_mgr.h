// Holds unused masks and cached popups, deactivated. Survives scene changes.
#pragma once
#include "engine/scene/component.h"

class PopViewMgr : public Component {
public:
    static PopViewMgr& Get();  // made on first use

    void MaskConclude(Ref<Node> mask);
    void ViewConclude(Ref<Node> view);

private:
    static inline Ref<PopViewMgr> Instance;
};
