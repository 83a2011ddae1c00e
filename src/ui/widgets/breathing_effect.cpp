/*
 * Lets a node's scale swing between its default and a slightly larger size with a tween, started
 * on activation or by StartBreathEffect and killed by StopBreathEffect.
 */
#include "ui/widgets/breathing_effect.h"

#include "engine/clips/tween.h"
#include "engine/scene/registered.h"

namespace {

const Registered<BreathingEffect> BreathingEffectClass("BreathingEffect");

}  // namespace

void BreathingEffect::OnEnable() {
    if (!fields.AutoShowBreath) return;
    constexpr double Delay = 0.5;
    Wait(node, Delay).Then(this, [this] { node->SetScale({fields.DefaultX, fields.DefaultY}); });
    Breathe(Delay);
}

void BreathingEffect::StartBreathEffect() {
    // Ends a running pulse first, so that two tweens don't pull at the same scale.
    StopBreathEffect();
    Breathe(0);
}

void BreathingEffect::StopBreathEffect() {
    KillTweens(node);
    node->SetScale({fields.DefaultX, fields.DefaultY});
}

void BreathingEffect::Breathe(double delay) {
    const Point swollen = {fields.DefaultX + fields.amplitude, fields.DefaultY + fields.amplitude};
    // Half a period each way: at the default values it grows from 1 to 1.1 in 1.5 s and shrinks
    // back in another 1.5 s.
    Scale(node, swollen, fields.period / 2).Ease(Ease::InOutSine).Delay(delay).Yoyo();
}
