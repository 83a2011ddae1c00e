/*
 * Runs a callback after a delay or after another coroutine, by wrapping the wait and the call in a
 * small coroutine. The callback is moved into that coroutine, which keeps it alive until the call.
 */
#include "core/coroutine_help.h"

namespace {

// Coroutines don't take callable parameters; see routines::SafeParameter.
struct HeldAction {
    explicit HeldAction(Action action) : call(std::move(action)) {}
    Action call;
};

Routine CallLater(HeldAction action, double seconds) {
    co_await Seconds(seconds);
    action.call();
}

Routine CallAfter(HeldAction action, Routine routine) {
    co_await std::move(routine);
    action.call();
}

}  // namespace

void CoroutineHelp::OnCreate() {
    if (Instance) {
        node->Destroy();
    } else {
        Instance = this;
    }
}

RoutineHandle CoroutineHelp::PerformCallBack(Action callBack, double delayTime) {
    // Runs on this component, not on the caller's, so whatever the callback captures must still be
    // valid when the delay ends.
    return Run(CallLater(HeldAction(std::move(callBack)), delayTime));
}

RoutineHandle RunThen(Component& owner, Routine routine, Action callBack) {
    return owner.Run(CallAfter(HeldAction(std::move(callBack)), std::move(routine)));
}
