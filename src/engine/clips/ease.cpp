/*
 * Computes easing curves through a table of functions indexed by Ease. Most are written only in
 * their "in" form, from which the Out and InOut templates derive the others by mirroring.
 */
#include "engine/clips/ease.h"

#include <cmath>

#include "engine/data/enum_names.h"

namespace {

using Curve = double (*)(double);

constexpr double Overshoot = 1.70158;

template <int Power>
double Grow(double t) {
    double all = t;
    for (int i = 1; i < Power; i++) all *= t;
    return all;
}
double Sine(double t) {
    return 1 - std::cos(t * M_PI / 2);
}
double Expo(double t) {
    // The formula gives about 0.001 at 0, so the start is set to exactly 0.
    return t <= 0 ? 0 : std::exp2(10 * (t - 1));
}
double Circ(double t) {
    return 1 - std::sqrt(1 - t * t);
}
double Back(double t) {
    return t * t * ((Overshoot + 1) * t - Overshoot);
}
double WideBack(double t) {  // for in-out, where each side has half the distance and time
    constexpr double more = Overshoot * 1.525;
    return t * t * ((more + 1) * t - more);
}
// Four parabolas that meet at 1, with low points of 0.75, 0.9375 and 0.984375 between the bounces.
double Fall(double t) {  // out-bounce
    constexpr double wide = 2.75, high = 7.5625;
    if (t < 1 / wide) return high * t * t;
    if (t < 2 / wide) return high * (t - 1.5 / wide) * (t - 1.5 / wide) + 0.75;
    if (t < 2.5 / wide) return high * (t - 2.25 / wide) * (t - 2.25 / wide) + 0.9375;
    return high * (t - 2.625 / wide) * (t - 2.625 / wide) + 0.984375;
}
double Bounce(double t) {
    return 1 - Fall(1 - t);
}

template <Curve In>
double Out(double t) {
    // Turns the curve by half a circle: squaring gives 0.0625 at 0.25, and its mirror image
    // 0.4375.
    return 1 - In(1 - t);
}
template <Curve In>
double InOut(double t) {
    // Each half runs the curve at double speed and half height: squaring at 0.75 gives 1 - 0.25 /
    // 2 = 0.875.
    return t < 0.5 ? In(2 * t) / 2 : 1 - In(2 - 2 * t) / 2;
}

// Must follow the order of Ease; the assertion below checks only the count.
constexpr Curve Curves[] = {
    [](double t) { return t; },
    Sine,
    Out<Sine>,
    InOut<Sine>,
    Grow<2>,
    Out<Grow<2>>,
    InOut<Grow<2>>,
    Grow<3>,
    Out<Grow<3>>,
    InOut<Grow<3>>,
    Grow<4>,
    Out<Grow<4>>,
    InOut<Grow<4>>,
    Expo,
    Out<Expo>,
    InOut<Expo>,
    Circ,
    Out<Circ>,
    InOut<Circ>,
    Back,
    Out<Back>,
    InOut<WideBack>,
    Bounce,
    Fall,
    InOut<Bounce>,
    [](double t) { return t < 1 ? 0. : 1.; },
};
static_assert(std::size(Curves) == size_t(Ease::Step) + 1);

}  // namespace

double Eased(Ease ease, double time) {
    return Curves[size_t(ease)](time);
}

bool ReadValue(const Value& from, Ease& to) {
    static constexpr std::pair<std::string_view, Ease> Words[] = {
        {"linear", Ease::Linear},        {"in", Ease::InQuad},        {"out", Ease::OutQuad},
        {"in-out", Ease::InOutSine},     {"out-back", Ease::OutBack}, {"in-back", Ease::InBack},
        {"out-bounce", Ease::OutBounce}, {"step", Ease::Step}};
    return ReadEnum(from, to, Words);
}
