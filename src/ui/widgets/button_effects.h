// Press feedback beside a Button or Toggle, in place of the default.
#pragma once
#include "engine/clips/tween.h"
#include "engine/ui/control.h"

// Shrinks to 0.9 and springs back in 0.15 s. The button takes no tap until it is back.
class ButtonHelper final : public PressFeedback {
public:
    void PlayScale();  // the same without a finger
    void OpenShopView();
    bool BlocksPress() const override { return bool(_spring); }
    void OnDisable() override;

private:
    void Press() override;
    void Release() override;
    Tween _spring;
};
