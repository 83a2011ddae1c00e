// Coroutine helpers: delayed callbacks, and a callback after a coroutine ends.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

// Hosts coroutines that must outlive the view that starts them. Its node survives scene changes; a second instance
// destroys its own node.
class CoroutineHelp : public Component {
public:
    static inline Ref<CoroutineHelp> Instance;

    void OnCreate() override;
    // Calls back after `delayTime` seconds of game time.
    RoutineHandle PerformCallBack(Action callBack, double delayTime);
};

// Runs the coroutine on `owner` and calls back in the frame after its end. If the owner is deactivated or destroyed
// before that, the callback is dropped.
RoutineHandle RunThen(Component& owner, Routine routine, Action callBack);
