#include "ui/event_system_helper.h"

#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "foundation/cache.h"

namespace {

const Registered<EventSystemHelper> EventSystemHelperClass("EventSystemHelper");

constexpr double LongestHold = 30;  // seconds after the latest Hold; only a bug blocks input this long

}  // namespace

TouchBlock BlockTouches() {
    return EventSystemHelper::Instance ? EventSystemHelper::Instance->Hold() : TouchBlock();
}

void EventSystemHelper::OnCreate() {
    Instance = this;
    Cache.EscEnable = true;  // discard any block left by the previous scene
}

void EventSystemHelper::SetEventSystemEnable(bool enable) {
    if (const Ref<EventSystem> events = EventSystem::Current()) events->SetEnabled(enable);
    Cache.EscEnable = enable;
}

bool EventSystemHelper::IsEventSystemEnable() const {
    const Ref<EventSystem> events = EventSystem::Current();
    return events && events->IsEnabled();
}

TouchBlock EventSystemHelper::Hold() {
    LogHelp::LogDebug(LogLabel::System, "SetTouchEnable:{}", false);
    _holds++;
    _holdDeadline = GameTime().now + LongestHold;
    Apply();
    TouchBlock block;
    block._hold = {this, [self = Ref<EventSystemHelper>(this), epoch = _holdEpoch](void*) {
                       if (!self || self->_holdEpoch != epoch) return;
                       LogHelp::LogDebug(LogLabel::System, "SetTouchEnable:{}", true);
                       self->_holds--;
                       self->Apply();
                   }};
    return block;
}

void EventSystemHelper::SetDeadline(int64_t milliseconds) {
    _forceResumeTime = GameTime().now + double(milliseconds) / 1000;
}

void EventSystemHelper::StopEventSystem(int64_t milliseconds) {
    if (_ref++ == 0) SetDeadline(milliseconds);
    Apply();
}

void EventSystemHelper::TryStopEventSystem(int64_t milliseconds) {
    SetDeadline(milliseconds);
    _ref = std::max(_ref, 1);
    Apply();
}

void EventSystemHelper::ResumeEventSystem() {
    if (--_ref < 0) LogWarning("ref error ={}", _ref);
    _ref = std::max(_ref, 0);
    Apply();
}

bool EventSystemHelper::ForceResume() const {
    return _forceResumeTime < GameTime().now;
}

void EventSystemHelper::OnFrame() {
    if (EventSystem::alone) _holdDeadline = GameTime().now + LongestHold;  // a store sheet or an ad may take any time
    const bool isRefLate = _ref > 0 && ForceResume(), isHoldLate = _holds > 0 && _holdDeadline < GameTime().now;
    if (!isRefLate && !isHoldLate) return;
    if (isRefLate) _ref = 0;
    if (isHoldLate) {
        _holds = 0;
        _holdEpoch++;
    }
    Apply();
    LogError("DelayResume TimeOut!!!!");
}
