// Easing curves for tweens, clips and particles.
#pragma once
#include <cstdint>

class Value;

enum class Ease : uint8_t {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,  // pulls back first; overshoot constant 1.70158
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
    Step,  // jumps at the end
    OutFlash = OutQuart,
};

// Maps time 0..1 to progress 0..1; some curves overshoot in between.
double Eased(Ease ease, double time);
// Names in clip files: linear, in, out, in-out, out-back, in-back, out-bounce, step.
bool ReadValue(const Value& from, Ease& to);
