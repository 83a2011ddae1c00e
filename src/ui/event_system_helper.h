// Switches touches off while something must not be disturbed. Blocks are counted; one that nobody lifts ends at its
// deadline.
#pragma once
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"

class EventSystemHelper : public Component {
public:
    static inline Ref<EventSystemHelper> Instance;  // of the scene

    void OnCreate() override;
    void StopEventSystem(int64_t milliseconds);     // one more block; the first one sets the deadline
    void TryStopEventSystem(int64_t milliseconds);  // moves the deadline, and blocks if nobody does
    void ResumeEventSystem();                       // one block less
    void SetEventSystemEnable(bool enable);
    bool IsEventSystemEnable() const;

private:
    void Block(int64_t milliseconds);
    void Free();
    Routine DelayResume();

    int _ref = 0;
    double _forceResumeTime = 0;  // of the game, 0: none
};
