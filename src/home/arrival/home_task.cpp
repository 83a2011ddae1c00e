#include "home/arrival/home_task.h"

#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"

namespace {

void Open(const HomePopup& popup, const HomeTaskExtras& extras, const Action& done) {
    UIMgr::Instance->SetAutoMoveIn(extras.movesIn || extras.endsAtHome);
    if (extras.isStillWanted && !extras.isStillWanted()) return done();
    if (extras.begin) extras.begin();
    if (extras.endsAtHome) {
        HomeView::Instance->OnMoveInCompleted.Add(done);
        HomeView::Instance->Open(popup);
        return;
    }
    HomeView::Instance->Open(popup, [dismissed = extras.dismissed, done] {
        if (dismissed) dismissed();
        done();
    });
}

}  // namespace

HomeTask::HomeTask(EMainTaskType type, bool (*isEnabled)(), HomePopup popup, HomeTaskExtras extras) {
    RegisterMainTask({type, isEnabled, [=](const Action& done) { Open(popup, extras, done); }, extras.DelayTime});
}
