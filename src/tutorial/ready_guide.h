// The guides of the popup before a level: to its play button, and to the boosters once they are unlocked.
#pragma once
#include "engine/scene/part.h"

class GuideMainView;

class ReadyGuide final : public Component {
public:
    void JudgeGuide();  // at each opening
    void JudgeGuideEnterLv2();
    void RemoveGuideView();

    void OnDisable() override { RemoveGuideView(); }

private:
    Routine ShowBoosters();

    Part<Node> _playBtn{this, "Contain/PlayBtn"};
    Ref<GuideMainView> _guideView;
};
