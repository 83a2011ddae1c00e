// There are too few stars for a task: leads to the next level, where they are won.
#pragma once
#include "level_ui/freezable_buttons.h"
#include "ui/popups/base_view.h"

class GuideMainView;

class EarnStarsView final : public BaseView {
public:
    bool IsGuide = false;  // opened by a guided build; set before its start

    bool IsNeedConClude() const override { return false; }
    void StartInit() override;
    void OnStart() override;
    void OnDisable() override { RemoveGuideView(); }
    void FreezeOperation() override { EnableButtonsUnlessGuided(*node, {"Continue"}, false); }
    void RecoverOperation() override { EnableButtonsUnlessGuided(*node, {"Continue"}, true); }
    void OnShowCompleted() override;

private:
    void OnContinueClick();
    void RemoveGuideView();

    Part<Node> _continueBtn{this, "Continue"};
    Ref<GuideMainView> _guideView;
};
