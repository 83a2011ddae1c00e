#include "core/coroutine_help.h"

void CoroutineHelp::OnCreate() {
    if (Instance) {
        node->Destroy();
    } else {
        Instance = this;
    }
}

RoutineHandle CoroutineHelp::PerformCallBack(Action callBack, double delayTime) {
    return Run(CallLater(std::make_shared<Action>(std::move(callBack)), delayTime));
}

Routine CoroutineHelp::CallLater(std::shared_ptr<Action> callBack, double delayTime) {
    co_await Seconds(delayTime);
    (*callBack)();
}
