#include "ui/popups/ui_mgr.h"

#include "engine/scene/registered.h"
#include "ui/main_task_controller.h"

namespace {

const Registered<UIMgr> UIMgrClass("UIMgr");

}  // namespace

void UIMgr::OnStart() {
    if (fields.isMainView && _pager.Create(node)) Run(StartTasks());
}

Routine UIMgr::StartTasks() {
    co_await FrameEnd();  // everything at home has started
    const Ref<MainTaskController> tasks = node->Add<MainTaskController>();
    tasks->InitTasks();
    if (MainTaskController::IsCompletedAllTasks()) co_return;
    TryStopTouchEnable(1000);
    tasks->RunTasks();
}

bool UIMgr::IsStarting() const {
    return fields.isMainView && !node->Get<MainTaskController>();
}
