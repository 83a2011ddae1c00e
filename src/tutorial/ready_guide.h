// Tutorial steps on the pre-level popup: they point at its play button, and at the boosters once these are unlocked.
#pragma once
#include "engine/scene/part.h"

class GuideMainView;

class ReadyGuide final : public Component {
public:
    void JudgeGuide();  // call each time the popup opens
    void JudgeGuideEnterLv2();
    void RemoveGuideView();

    void OnDisable() override { RemoveGuideView(); }

private:
    Routine ShowBoosters();

    Part<Node> _playBtn{this, "Contain/PlayBtn"}, _booster0{this, "Contain/Booster0"};
    Part<Node> _booster1{this, "Contain/Booster1"}, _booster2{this, "Contain/Booster2"};
    Ref<GuideMainView> _guideView;
};
