// Input blocking: disables touches and the back key, e.g. during an animation. Blocks are counted, and a watchdog
// releases forgotten ones. Prefer a TouchBlock to pairing the calls by hand.
#pragma once
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"
#include "ui/touch_block.h"

class EventSystemHelper : public Component {
public:
    static inline Ref<EventSystemHelper> Instance;  // one per scene

    void OnCreate() override;
    void OnFrame() override;
    TouchBlock Hold();                              // counted separately: the next three can't release it
    void StopEventSystem(int64_t milliseconds);     // one more block; the first one sets the deadline
    void TryStopEventSystem(int64_t milliseconds);  // resets the deadline; blocks if not already stopped
    void ResumeEventSystem();                       // one block less
    void SetEventSystemEnable(bool enable);
    bool IsEventSystemEnable() const;
    bool ForceResume() const;  // the deadline has passed

private:
    void SetDeadline(int64_t milliseconds);
    void Apply() { SetEventSystemEnable(_ref == 0 && _holds == 0); }

    int _ref = 0, _holds = 0;
    int _holdEpoch = 0;                              // incremented when the watchdog releases all holds
    double _forceResumeTime = 0, _holdDeadline = 0;  // game time
};
