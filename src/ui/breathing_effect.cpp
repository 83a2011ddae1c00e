// Swells and shrinks a little for as long as it is seen, so that the eye finds it.
#include "engine/clips/tween.h"
#include "engine/scene/registered.h"

namespace {

class BreathingEffect final : public Component {
public:
    struct Fields {
        float amplitude = 0.1f;
        float period = 3;  // seconds
    } fields;
    void OnEnable() override {
        node->SetScale(1);
        _breath = Scale(node, 1 + fields.amplitude, fields.period / 2).Ease(Ease::InOutSine).Delay(0.5).Yoyo();
    }
    void OnDisable() override {
        _breath.Kill();
        node->SetScale(1);
    }

private:
    Tween _breath;
};
const Registered<BreathingEffect> BreathingEffectClass("BreathEffect");

}  // namespace
