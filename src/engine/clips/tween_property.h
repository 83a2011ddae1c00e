// Tweens of custom properties (up to four floats of an object), and colour tweens.
#pragma once
#include <array>

#include "engine/clips/tween.h"

struct TweenProperty {
    using Numbers = std::array<float, 4>;
    Numbers (*read)(const Object& target);
    void (*write)(Object& target, const Numbers& numbers);
    bool circle = false;  // an angle in degrees that takes the shortest arc
};
Tween Change(Ref<Object> target, const TweenProperty& property, TweenProperty::Numbers to, double seconds);

// Pictures and texts: components with a colour among their fields.
template <class P>  // Ref<Image>, Part<Text>, ...
concept Colored = requires(const P& part) {
    (*part).fields.color = Color();
};
template <class T>
Color ColorOf(const Object& target) {
    const T& part = static_cast<const T&>(target);
    if constexpr (requires { part.GetColor(); }) {
        return part.GetColor();
    } else {
        return part.fields.color;
    }
}
template <class T>
inline constexpr TweenProperty ColorProperty = {
    [](const Object& target) {
        const Color color = ColorOf<T>(target);
        return TweenProperty::Numbers{color.red, color.green, color.blue, color.alpha};
    },
    [](Object& target, const TweenProperty::Numbers& n) {
        static_cast<T&>(target).fields.color = Color{n[0], n[1], n[2], n[3]};
    }};
template <class T>
inline constexpr TweenProperty AlphaProperty = {
    [](const Object& target) { return TweenProperty::Numbers{ColorOf<T>(target).alpha}; },
    [](Object& target, const TweenProperty::Numbers& n) {
        Color color = ColorOf<T>(target);
        color.alpha = n[0];
        static_cast<T&>(target).fields.color = color;
    }};
template <Colored P>
Tween Tint(const P& part, Color to, double seconds) {
    using T = std::remove_reference_t<decltype(*part)>;
    return Change(&*part, ColorProperty<T>, {to.red, to.green, to.blue, to.alpha}, seconds);
}
template <Colored P>
Tween Fade(const P& part, float alpha, double seconds) {
    using T = std::remove_reference_t<decltype(*part)>;
    return Change(&*part, AlphaProperty<T>, {alpha}, seconds);
}
