// Popup shown when the player lacks the stars for a task. Its button leads to the next level.
#pragma once
#include "level_ui/freezable_buttons.h"
#include "ui/popups/base_view.h"

class GuideMainView;

class EarnStarsView final : public BaseView {
public:
    bool IsGuide = false;  // opened during the build tutorial; set before OnStart

    bool IsNeedConClude() const override { return false; }
    void StartInit() override;
    void OnStart() override;
    void OnDisable() override { RemoveGuideView(); }
    void FreezeOperation() override { EnableButtonsUnlessGuided(*node, {"Continue"}, false); }
    void RecoverOperation() override { EnableButtonsUnlessGuided(*node, {"Continue"}, true); }

private:
    void OnContinueClick();
    void RemoveGuideView();

    Part<Node> _continueBtn{this, "Continue"};
    Ref<GuideMainView> _guideView;
};
