// Popups that explain something with one clip. They can be closed once it has ended.
#pragma once
#include "ui/popups/base_view.h"

class HelpViewBase : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    void ReinvokeInOnEnable() override;
    void OnShowCompleted() override {}
    void HelpAnimatorEvent();  // the clip's end

protected:
    virtual const char* HelpAniName() const = 0;
};
