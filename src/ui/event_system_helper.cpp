#include "ui/event_system_helper.h"

#include "engine/base/log.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "engine/ui/pointer.h"

namespace {

const Registered<EventSystemHelper> EventSystemHelperClass("EventSystemHelper");

}  // namespace

void EventSystemHelper::OnCreate() {
    Instance = this;
    LiftTouchBlocks();  // those of the previous scene
}

bool EventSystemHelper::IsEventSystemEnable() const {
    const Ref<EventSystem> events = EventSystem::Current();
    return events && events->IsEnabled();
}

void EventSystemHelper::Stop(int64_t milliseconds) {
    _forceResumeTime = GameTime().now + double(milliseconds) / 1000;
    _block = Block(Input::Touches);
}

void EventSystemHelper::StopEventSystem(int64_t milliseconds) {
    if (_ref++ == 0) Stop(milliseconds);
}

void EventSystemHelper::TryStopEventSystem(int64_t milliseconds) {
    _ref = std::max(_ref, 1);
    Stop(milliseconds);
}

void EventSystemHelper::ResumeEventSystem() {
    if (--_ref < 0) LogWarning("ref error ={}", _ref);
    _ref = std::max(_ref, 0);
    if (_ref == 0) _block.Release();
}

bool EventSystemHelper::ForceResume() const {
    return _forceResumeTime < GameTime().now;
}

void EventSystemHelper::OnFrame() {
    const bool isLate = _ref > 0 && ForceResume();
    if (isLate) {
        _ref = 0;
        _block.Release();
    }
    if (LiftLateTouchBlocks() || isLate) LogError("DelayResume TimeOut!!!!");
}
