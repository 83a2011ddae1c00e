#include "ui/event_system_helper.h"

#include "engine/base/log.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "foundation/cache.h"

namespace {

const Registered<EventSystemHelper> EventSystemHelperClass("EventSystemHelper");

}  // namespace

void EventSystemHelper::OnCreate() {
    Instance = this;
    Cache.EscEnable = true;  // a block of the last scene went with it
}

void EventSystemHelper::SetEventSystemEnable(bool enable) {
    if (const Ref<EventSystem> events = EventSystem::Current()) events->SetEnabled(enable);
    Cache.EscEnable = enable;
}

bool EventSystemHelper::IsEventSystemEnable() const {
    const Ref<EventSystem> events = EventSystem::Current();
    return events && events->IsEnabled();
}

void EventSystemHelper::Block(int64_t milliseconds) {
    SetEventSystemEnable(false);
    _forceResumeTime = GameTime().now + double(milliseconds) / 1000;
    if (_ref <= 0) Run(DelayResume());
}

void EventSystemHelper::StopEventSystem(int64_t milliseconds) {
    if (_ref <= 0) Block(milliseconds);
    _ref++;
}

void EventSystemHelper::TryStopEventSystem(int64_t milliseconds) {
    Block(milliseconds);
    if (_ref <= 0) _ref = 1;
}

void EventSystemHelper::ResumeEventSystem() {
    _ref--;
    if (_ref < 0) LogWarning("ref error ={}", _ref);
    if (_ref <= 0) Free();
}

void EventSystemHelper::Free() {
    _ref = 0;
    _forceResumeTime = 0;
    SetEventSystemEnable(true);
}

Routine EventSystemHelper::DelayResume() {
    co_await Until([this] { return _forceResumeTime < GameTime().now; });
    if (IsEventSystemEnable()) co_return;
    Free();
    LogError("DelayResume TimeOut!!!!");
}
