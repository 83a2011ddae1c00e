// How a change runs over its time.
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
    InBack,  // backs away first, by 1.70158
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
    Step,  // all at the end
    OutFlash = OutQuart,
};

// 0 to 1 gives 0 to 1, on the way perhaps more or less.
double Eased(Ease ease, double time);
// The words of clips: linear, in, out, in-out, out-back, in-back, out-bounce, step.
bool ReadValue(const Value& from, Ease& to);
