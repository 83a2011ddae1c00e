// Lies over the home and its popups and shows one thing: only that can be touched, and it is seen in front of the dark
// ground.
#pragma once
#include "engine/base/delegate.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "tutorial/guide_finger_ctrl.h"

enum class GuideSign { None, Finger, Arrow };  // what points at it

class GuideMainView final : public Component {
public:
    static inline Ref<GuideMainView> Instance;

    void SetGuideBtn(Ref<Node> target, GuideSign sign);   // one after the other, if there are several
    void SetGuideExplain(const std::string& key);         // above or below the target, and the ground gets dark
    void SetTouchEndGuide() { _isTouchEndGuide = true; }  // a touch anywhere ends it
    void EndGuide();

    void OnCreate() override { Instance = this; }
    void OnFrame() override;

private:
    Routine PointAt(Ref<Node> target, GuideSign sign);
    void ShowFinger(const Node& target);
    void ShowArrow(Point target);

    Part<Image> _blackImg{this, ""};
    Part<Node> _explainBg{this, "ExplainBg"}, _arrow{this, "GuideArrow"};
    Part<Text> _explain{this, "ExplainBg/titleguide"};
    Part<GuideFingerCtrl> _guideFinger{this, "GuideFinger"};
    std::vector<Ref<Node>> _guideBtnList;
    bool _isTouchEndGuide = false;
};
