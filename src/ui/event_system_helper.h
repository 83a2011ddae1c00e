// Ends forgotten touch blocks, and offers blocks that are paired by hand. Prefer an InputBlock.
#pragma once
#include "engine/scene/component.h"
#include "ui/input_block.h"

class EventSystemHelper : public Component {
public:
    static inline Ref<EventSystemHelper> Instance;  // one per scene

    void OnCreate() override;
    void OnFrame() override;
    void StopEventSystem(int64_t milliseconds);     // one more block; the first one sets the deadline
    void TryStopEventSystem(int64_t milliseconds);  // resets the deadline; blocks if not already stopped
    void ResumeEventSystem();                       // one block less
    bool ForceResume() const;                       // the deadline has passed

    // Not called by the game
    bool IsEventSystemEnable() const;

private:
    void Stop(int64_t milliseconds);

    int _ref = 0;
    InputBlock _block;            // while `_ref` isn't 0
    double _forceResumeTime = 0;  // game time
};
