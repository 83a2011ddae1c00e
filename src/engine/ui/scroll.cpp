#include "engine/ui/scroll.h"

#include <algorithm>
#include <cmath>

#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"

namespace {

const Registered<Scroll> ScrollClass("Scroll");

constexpr float Friction = 3, Spring = 12;  // decay rates per second, of the speed and the overscroll
constexpr float SlowestGlide = 20, FastestTap = 200;

float Outside(float low, float high, float rangeLow, float rangeHigh) {
    return low > rangeLow ? low - rangeLow : high < rangeHigh ? high - rangeHigh : 0;
}

}  // namespace

void Scroll::OnCreate() {
    if (_viewport) _viewport->clips = true;
}

void Scroll::OnDisable() {
    _held = false;
    Stop();
}

void Scroll::Stop() {
    _speed = _dragDelta = {};
}

Box Scroll::ContentBox() const {
    const Size view = _viewport->GetSize(), own = _content->GetSize();
    const Point scale = _content->Scale(), pivot = _content->GetPlacement().pivot, at = _content->Position();
    const Size size = {std::max(view.width, own.width * scale.x), std::max(view.height, own.height * scale.y)};
    return {at.x - pivot.x * size.width, at.y - pivot.y * size.height, size.width, size.height};
}

Point Scroll::Overscroll() const {
    const Box view = _viewport->LocalBox(), content = ContentBox();
    return {Outside(content.x, content.Right(), view.x, view.Right()),
            Outside(content.y, content.Top(), view.y, view.Top())};
}

Point Scroll::NormalizedPosition() const {
    const Box view = _viewport->LocalBox(), content = ContentBox();
    const Point pivot = _content->GetPlacement().pivot;
    const float x = content.width - view.width, y = content.height - view.height;
    return {x > 0 ? (view.x - content.x) / x : pivot.x, y > 0 ? (view.y - content.y) / y : pivot.y};
}

void Scroll::SetNormalizedPosition(Point position) {
    const Box view = _viewport->LocalBox(), content = ContentBox();
    Stop();
    Shift({view.x - position.x * (content.width - view.width) - content.x,
           view.y - position.y * (content.height - view.height) - content.y});
}

void Scroll::Shift(Point by) {
    if (fields.axis == ScrollAxis::Y) by.x = 0;
    if (fields.axis == ScrollAxis::X) by.y = 0;
    if (by != Point()) _content->SetPosition(_content->Position() + by);
}

bool Scroll::OnTouch(const PointerEvent&) {
    const bool wasFast = Length(_speed) > FastestTap;  // a tap that stops a fast glide is no click
    Stop();
    return wasFast;
}

bool Scroll::IsWheelAcross(const PointerEvent& event) const {
    return fields.axis == ScrollAxis::X && event.id == RightButton && std::abs(event.moved.y) > std::abs(event.moved.x);
}

bool Scroll::WantsDrag(const PointerEvent& event) const {
    if (IsWheelAcross(event)) return true;
    const bool sideways = std::abs(event.moved.x) > std::abs(event.moved.y);
    return fields.axis == ScrollAxis::Both || (fields.axis == ScrollAxis::X) == sideways;
}

void Scroll::OnBeginDrag(const PointerEvent&) {
    _held = true;
}

void Scroll::OnDrag(const PointerEvent& event) {
    if (!_viewport || !_content) return;
    const Box view = _viewport->LocalBox(), content = ContentBox();
    const Point beyond = Overscroll();
    const Point moved = IsWheelAcross(event) ? Point{-event.moved.y, 0} : event.moved;
    Point by = moved / std::max(0.01f, ScaleOf(_viewport->ToWorld()));
    const auto resist = [](float& way, float outside, float range, float size) {  // rubber band
        if (range <= 0) way = 0;
        if (way * outside > 0) way *= std::max(0.f, 0.5f - std::abs(outside) / size);
    };
    resist(by.x, beyond.x, content.width - view.width, view.width);
    resist(by.y, beyond.y, content.height - view.height, view.height);
    Shift(by);
    _dragDelta += by;
}

void Scroll::OnEndDrag(const PointerEvent&) {
    _held = false;
}

void Scroll::Glide(float seconds) {
    const Point beyond = Overscroll();
    const float back = 1 - std::exp(-Spring * seconds), slower = std::exp(-Friction * seconds);
    const auto step = [&](float& speed, float outside) {
        if (std::abs(outside) > 0.5f) {
            speed = 0;
            return -outside * back;
        }
        const float way = speed * seconds;
        speed = glides && std::abs(speed) > SlowestGlide ? speed * slower : 0;
        return way - outside;
    };
    Shift({step(_speed.x, beyond.x), step(_speed.y, beyond.y)});
}

void Scroll::OnLateFrame() {
    if (!_viewport || !_content) return;
    if (const float seconds = float(GameTime().unscaledDelta); seconds > 0) {
        if (_held || _dragDelta != Point()) _speed = (_speed + std::exchange(_dragDelta, {}) / seconds) / 2;
        if (!_held) Glide(seconds);
    }
    const Box now = ContentBox();
    if (now != _notified) {
        _notified = now;
        onScroll(NormalizedPosition());
    }
}
