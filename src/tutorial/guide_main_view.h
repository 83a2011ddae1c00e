// The home guide's overlay. It takes all touches; only the controls that it lifts above itself can be used.
#pragma once
#include "engine/base/delegate.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "tutorial/guide_finger_ctrl.h"
#include "tutorial/guide_main_data.h"

class GuideMainView final : public Component {
public:
    // Over the popups, or only over the pages. Null outside the home.
    static Ref<GuideMainView> Add(bool overPopups = true);

    // --- Lifting a control
    void SetGuideBtn(Ref<Node> target) { PointAt(target, 1); }
    void SetReversalGuideBtn(Ref<Node> target) { PointAt(target, -1); }  // with the finger mirrored
    // `pos` in the world. The arrow points up before it is turned by `rotate` degrees.
    void SetGuideBtnWithArrow(Ref<Node> target, Point pos, Point movePos, float rotate);
    void SetGuideBtnWithOutFinger(Ref<Node> target);
    Ref<Node> GetBindGuideBtn() const { return _guideBtn; }

    // --- The bubble, which also dims the screen
    void SetGuideExplain(GuideID step);
    void SetGuideExplainTxt(const std::string& key);
    void SetExplainTxtPos(Point pos) { _explainBg->SetPosition(pos); }
    void HideGuideExplainTxt();

    // --- Ending
    void SetTouchEndGuide(Action callback = {});  // the next touch ends it
    void GuideOver(bool enable);                  // lets go of the control; `enable` frees the back key and paging
    void EndGuide(bool enable = true);            // and destroys the overlay

    void OnFrame() override;
    void OnDisable() override;

private:
    void Lift(Ref<Node> target);
    void PointAt(Ref<Node> target, float side);
    Routine ShowFinger(float side);
    Routine ShowArrow(Point movePos);
    void Explain(const std::string& key);

    Part<Image> _blackImg{this, ""};
    Part<Node> _explainBg{this, "ExplainBg"}, _arrow{this, "GuideArrow"};
    Part<Text> _explain{this, "ExplainBg/titleguide"};
    Part<GuideFingerCtrl> _guideFinger{this, "GuideFinger"};
    Ref<Node> _guideBtn;
    std::vector<Ref<Node>> _guideBtnList;  // lifted without a finger
    RoutineHandle _pointing;
    Action _callBack;
    bool _isTouchEndGuide = false;
};
