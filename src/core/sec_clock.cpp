#include "core/sec_clock.h"

#include "core/event_bus.h"
#include "core/time_util.h"

void SecClock::AddListener(const Action& listener) {
    if (Instance) Instance->_onClock.Add(listener);
}
void SecClock::RemoveListener(const Action& listener) {
    if (Instance) Instance->_onClock.Remove(listener);
}

void SecClock::OnCreate() {
    Instance = this;
}

void SecClock::OnFrame() {
    const int64_t now = TimeUtil::Now();
    if (_lastTime == 0) {
        _lastTime = now;
        _lastDay = TimeUtil::LocalDay();
        return;
    }
    if (now <= _lastTime) return;
    _lastTime = now;
    _onClock();
    // Compare dates, not timestamps, so that a time zone change neither repeats nor delays a day.
    const int64_t today = TimeUtil::LocalDay();
    if (today <= _lastDay) return;
    _lastDay = today;
    EnumEvent::Dispatch(EventDefine::ANewDay);
}
