// Ticks once a second for everything that counts down, and tells everybody when a new local day begins
// (EventDefine::ANewDay). Its node is resident. One tick covers a longer gap, so listeners go by the time, not by
// ticks.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class SecClock : public Component {
public:
    // Both do nothing while there is no clock. Removing takes away the last one of several equal ones.
    static void AddListener(const Action& listener);
    static void RemoveListener(const Action& listener);

    void OnCreate() override;
    void OnFrame() override;

private:
    static inline Ref<SecClock> Instance;
    Listeners<> _onClock;
    int64_t _lastTime = 0;  // of the last tick; 0 before the first frame
    int64_t _lastDay = 0;
};
