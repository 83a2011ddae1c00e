// What follows a won level: a banner, what was won, and the way home once that has been seen.
#pragma once
#include "ui/popups/base_view.h"

class WinView : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return _isAllowBlankClick; }
    void StartInit() override;
    void ReinvokeInOnEnable() override;
    void OnShowCompleted() override;
    void OnCloseClicked() override;
    void AniFinishedEvent() { _isAllowBlankClick = true; }

private:
    void ShowPrefect();

    bool _isAllowBlankClick = false;
};
