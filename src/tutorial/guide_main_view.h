// The home tutorial's overlay. It blocks all touches, except on the widgets that it lifts above itself in draw order.
#pragma once
#include "engine/base/delegate.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "tutorial/guide_finger_ctrl.h"
#include "tutorial/guide_main_data.h"

class GuideMainView final : public Component {
public:
    // Creates the overlay above the popups, or only above the pages. It ends by itself when `explained`, a popup or a
    // page, is left. Returns null outside the home.
    static Ref<GuideMainView> Add(const Component& explained, bool overPopups = true);

    // --- Highlighting a widget
    void SetGuideBtn(Ref<Node> target) { PointAt(target, 1); }
    void SetReversalGuideBtn(Ref<Node> target) { PointAt(target, -1); }  // with the finger mirrored
    // `pos` is a world position. At `rotate` = 0 degrees the arrow points up.
    void SetGuideBtnWithArrow(Ref<Node> target, Point pos, Point movePos, float rotate);
    void SetGuideBtnWithOutFinger(Ref<Node> target);
    Ref<Node> GetBindGuideBtn() const { return _guideBtn; }

    // --- The speech bubble, which also dims the screen
    void SetGuideExplain(GuideID step);
    void SetGuideExplainTxt(const std::string& key);
    void SetExplainTxtPos(Point pos) { _explainBg->SetPosition(pos); }
    void HideGuideExplainTxt();

    void SwitchOff(Ref<Component> part);  // until the overlay ends

    // --- Ending
    void SetTouchEndGuide(Action callback = {});  // the next touch ends it
    void GuideOver(bool enable);                  // releases the widget; `enable` restores the back key and paging
    void EndGuide(bool enable = true);            // GuideOver, then destroys the overlay

    void OnFrame() override;
    void OnDisable() override;

private:
    bool IsLeft() const;
    void Lift(Ref<Node> target);
    void PointAt(Ref<Node> target, float side);
    Routine ShowFinger(float side);
    Routine ShowArrow(Point movePos);
    void Explain(const std::string& key);

    Part<Image> _blackImg{this, ""};
    Part<Node> _explainBg{this, "ExplainBg"}, _arrow{this, "GuideArrow"};
    Part<Text> _explain{this, "ExplainBg/titleguide"};
    Part<GuideFingerCtrl> _guideFinger{this, "GuideFinger"};
    Ref<Node> _explained, _guideBtn;
    std::vector<Ref<Node>> _guideBtnList;  // lifted without a finger
    std::vector<Ref<Component>> _switchedOff;
    RoutineHandle _pointing;
    Action _callBack;
    bool _isTouchEndGuide = false;
};
