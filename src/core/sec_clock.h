// One-second timer for countdowns. Also dispatches EventDefine::ANewDay at local midnight, and survives scene changes.
// A long gap produces a single tick, so listeners must read the time instead of counting ticks.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class SecClock : public Component {
public:
    // Both do nothing while no SecClock exists. Of several equal listeners, the last is removed.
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
