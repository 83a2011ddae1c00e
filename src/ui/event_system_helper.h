// Switches touch input off while something must not be disturbed. Blocks are counted, and a watchdog lifts those that
// nobody releases. Prefer a TouchBlock to pairing the calls by hand.
#pragma once
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"
#include "ui/touch_block.h"

class EventSystemHelper : public Component {
public:
    static inline Ref<EventSystemHelper> Instance;  // of the scene

    void OnCreate() override;
    void OnFrame() override;
    TouchBlock Hold();                              // counted apart from the three below, which can't lift it
    void StopEventSystem(int64_t milliseconds);     // one more block; the first one sets the deadline
    void TryStopEventSystem(int64_t milliseconds);  // moves the deadline, and blocks if nobody does
    void ResumeEventSystem();                       // one block less
    void SetEventSystemEnable(bool enable);
    bool IsEventSystemEnable() const;
    bool ForceResume() const;  // the deadline has passed

private:
    void SetDeadline(int64_t milliseconds);
    void Apply() { SetEventSystemEnable(_ref == 0 && _holds == 0); }

    int _ref = 0, _holds = 0;
    int _holdEpoch = 0;                              // holds of an earlier one were lifted by the watchdog
    double _forceResumeTime = 0, _holdDeadline = 0;  // game time
};
