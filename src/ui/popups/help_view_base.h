// Base class of help popups, which play one animation clip and can be closed once it has ended.
#pragma once
#include "ui/popups/base_view.h"

class HelpViewBase : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    void ReinvokeInOnEnable() override;
    void OnShowCompleted() override {}
    void HelpAnimatorEvent();  // clip event at the end

protected:
    virtual const char* HelpAniName() const = 0;
};
