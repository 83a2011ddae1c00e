// Breathing animation: a slow scale pulse that draws attention to a node.
#pragma once
#include "engine/scene/component.h"

class BreathingEffect final : public Component {
public:
    struct Fields {
        float amplitude = 0.1f;
        float period = 3;  // seconds
        float DefaultX = 1, DefaultY = 1;
        bool AutoShowBreath = true;  // starts half a second after activation
    } fields;

    void StartBreathEffect();
    void StopBreathEffect();
    void OnEnable() override;
    void OnDisable() override { StopBreathEffect(); }

private:
    void Breathe(double delay);
};
