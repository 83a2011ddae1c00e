#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

// Runs what must happen although its view has gone. Its node is resident; a second one destroys itself.
class CoroutineHelp : public Component {
public:
    static inline Ref<CoroutineHelp> Instance;

    void OnCreate() override;
    // After so many seconds of game time.
    RoutineHandle PerformCallBack(Action callBack, double delayTime);
};

// Runs the coroutine on `owner` and calls back in the frame after its end. If the owner is deactivated or destroyed
// before that, the callback is dropped.
RoutineHandle RunThen(Component& owner, Routine routine, Action callBack);
