#include "engine/ui/control.h"

#include <algorithm>

#include "engine/clips/ease.h"
#include "engine/platform/input.h"
#include "engine/time/clocks.h"

namespace {

constexpr float SmallestTarget = 96, PressedScale = 0.94f;
constexpr double PressSeconds = 0.07, ReleaseSeconds = 0.18;

}  // namespace

bool Control::CatchesTouch(Point at) {
    const Box box = node->LocalBox();
    const float x = std::max(0.f, SmallestTarget - box.width) / 2, y = std::max(0.f, SmallestTarget - box.height) / 2;
    return Box{box.x - x, box.y - y, box.width + 2 * x, box.height + 2 * y}.Contains(at);
}

bool Control::ShowsPress(const PointerEvent& event) const {
    return IsLive() && interactable && ShrinksOnPress() && event.id != RightButton;
}

void Control::OnPointerDown(const PointerEvent& event) {
    const Ref<PressFeedback> feedback = node->Get<PressFeedback>();
    _isBlocked = feedback && feedback->BlocksPress();
    if (feedback || !ShowsPress(event)) return;
    if (!_rest || node->Scale() != _shown) _rest = node->Scale();
    _scaling.End();
    _scaling = Run(Scale(PressedScale, PressSeconds, false));
}

void Control::OnPointerUp(const PointerEvent&) {
    if (_rest && node->Scale() != _shown) _rest.reset();
    if (!_rest) return;
    _scaling.End();
    _scaling = Run(Scale(1, ReleaseSeconds, true));
}

void Control::OnPointerClick(const PointerEvent& event) {
    if (!interactable || _isBlocked || event.id == RightButton) return;
    if (ShrinksOnPress()) anyPressed();
    OnPressed();
}

void Control::OnDisable() {
    if (_rest && node->Scale() == _shown) node->SetScale(*_rest);
    _rest.reset();
}

Routine Control::Scale(float factor, double seconds, bool springs) {
    const Point from = _shown = node->Scale(), to = *_rest * factor;
    for (double time = 0; time < seconds;) {
        co_await NextFrame();
        if (node->Scale() != _shown) break;
        time += GameTime().unscaledDelta;
        const float part = std::min(1.f, float(time / seconds));
        _shown = part < 1 ? from + (to - from) * (springs ? float(Eased(Ease::OutBack, part)) : part) : to;
        node->SetScale(_shown);
    }
    if (springs) _rest.reset();
}

void PressFeedback::OnPointerDown(const PointerEvent& event) {
    const Ref<Control> control = node->Get<Control>();
    if (_isPressed || BlocksPress() || !control || !control->ShowsPress(event)) return;
    _isPressed = true;
    Press();
}

void PressFeedback::OnPointerUp(const PointerEvent&) {
    if (std::exchange(_isPressed, false)) Release();
}

void PressFeedback::OnDisable() {
    if (std::exchange(_isPressed, false)) Release();
}
