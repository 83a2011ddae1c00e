// Base class of the popups after a won level. Shows the "Perfect" banner; once its animation has finished, closing it
// loads the home.
#pragma once
#include "ui/popups/base_view.h"

class WinView : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return _isAllowBlankClick; }
    void StartInit() override;
    void ReinvokeInOnEnable() override;
    void OnDisable() override;
    void OnShowCompleted() override;
    void OnCloseClicked() override;
    void AniFinishedEvent() { _isAllowBlankClick = true; }

private:
    void ShowPrefect();

    Ref<Node> _prefect;  // the "Perfect" banner
    bool _isAllowBlankClick = false;
};
