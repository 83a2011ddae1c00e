// Press animations for a Button or Toggle on the same node, replacing the default one.
#pragma once
#include "engine/clips/tween.h"
#include "engine/ui/control.h"

// Shrinks to 0.9 and springs back in 0.15 s. The button ignores taps until then.
class ButtonHelper final : public PressFeedback {
public:
    void PlayScale();  // plays the animation without a tap
    void OpenShopView();
    bool BlocksPress() const override { return bool(_spring); }
    void OnDisable() override;

private:
    void Press() override;
    void Release() override;
    Tween _spring;
};
