// The tutorial's overlays, in a level and at home.
#pragma once
#include "engine/scene/node.h"

class GuideOverlays {
public:
    void IsShowGuideView(Ref<Node> canvas);
    static Ref<Node> AddGuideView(Ref<Node> parent);

private:
    Ref<Node> _guideGo;
};
