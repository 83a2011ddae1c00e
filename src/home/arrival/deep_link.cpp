// Handles deep links on the home screen: they open a room or an event.
#include "core/event_bus.h"
#include "core/time_util.h"
#include "engine/clips/tween.h"
#include "foundation/in_app_event.h"
#include "foundation/neighbours.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/level_conf_mgr.h"
#include "home/install.h"
#include "home/neighbours.h"
#include "home/pages/home_view.h"
#include "home/pages/main_view.h"
#include "home/room/area_module.h"
#include "home/room/areas_view.h"
#include "tutorial/guide_main_data.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"

namespace {

InAppEvent& Link() {
    return InAppEvent::Instance();
}
bool IsPending() {
    return !Link().EventRoom.empty() || !Link().EventName.empty();
}

bool IsIgnoreInAppAction() {
    const bool isAttireNew = !User().IsFinishRoleGuide;
    return GuideMainData::IsHaveGuide || (isAttireNew && MainView::Instance->IsInClothesView());
}

void CheckInAppEventRoom(const Action& done) {
    auto& area = AreaProgress();
    const int room = Link().GetEventRoomID();
    if (room == 0) return done();
    const bool isHere = room == area.Id && !Neighbours::isInGarden();
    const bool isAfterLast = room == area.Id + 1 && area.IsLastArea();
    if (IsIgnoreInAppAction() || isHere || isAfterLast) {
        Link().SetEventRoom("");
        return done();
    }
    if (room == area.Id + 1 && !Neighbours::isInGarden() && area.IsFinishAndReceived()) {
        Link().SetEventRoom("");
        MainView::Instance->OnBackMain();
        return HomeView::Instance->Open({.view = "UnlockView", .type = PopType::Normal, .slides = false}, done);
    }
    const Action showList = [done] {  // the list clears the link when it has scrolled to the room
        if (const Ref<AreasView> list = MainView::Instance->GetAreasView()) list->ResetShowItem();
        MainView::Instance->MoveToAreas();
        done();
    };
    if (!HomeView::Instance->IsUIOut()) return showList();
    HomeView::Instance->SetMoveInCallBack(showList);  // it may already be sliding in
    HomeView::Instance->UIMoveIn();
}

void CheckInAppNewEvent(const Action& done) {
    const std::string event = std::exchange(Link().EventName, "");
    const int64_t end = GlobalConf::GetTreasureEnd();
    if (event != "treasure" || IsIgnoreInAppAction() || Neighbours::isInGarden() || UtcTimeUtil::Now() >= end ||
        Neighbours::isGardenOver() || !LevelConfMgr::IsLevelMax(User().Level)) {
        return done();
    }
    MainView::Instance->OnBackMain();
    HomeView::Instance->Open({"TreasureView"}, done);
}

// The popup of the last home task may still be closing.
Routine FollowWhenIdle(void (*check)(const Action&)) {
    co_await Until([] { return HomeView::Instance->IsIdle(); });
    check({});
}

// For a link that arrives while the home is showing.
void CheckOutsideQueue(void (*check)(const Action&)) {
    if (!HomeView::Instance || IsIgnoreInAppAction()) return;
    if (!MainTaskController::IsCompletedAllTasks()) {
        MainTaskController::Instance->OnCompletedAllTasks = [check] { HomeView::Instance->Run(FollowWhenIdle(check)); };
        return;
    }
    Wait(HomeView::Instance, 0.05).Then([check] {
        const bool isFree = !UIMgr::Instance->HasPopView() && !HomeView::Instance->IsHeld();
        if (isFree && HomeView::Instance->node->IsActive()) check({});
    });
}

void CheckInAppEventRoomAction() {
    CheckOutsideQueue(CheckInAppEventRoom);
}

void CheckInAppNewEventAction() {
    CheckOutsideQueue(CheckInAppNewEvent);
}

void RunTask(const Action& done) {
    if (Link().EventRoom.empty()) return CheckInAppNewEvent(done);
    UIMgr::Instance->SetAutoMoveIn(false);
    CheckInAppEventRoom(done);
}

const RegisterMainTask MainTaskDeepLink({EMainTaskType::DeepLink, IsPending, RunTask});

}  // namespace

void ListenForDeepLinks() {
    EnumEvent::Register(EventDefine::EventKeyNewRoom, CheckInAppEventRoomAction);
    EnumEvent::Register(EventDefine::EventKeyNewEvent, CheckInAppNewEventAction);
}
