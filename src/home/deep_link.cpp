// Where a link from outside leads at home: to a room, or to an event.
#include "core/event_bus.h"
#include "core/time_util.h"
#include "core/vl_string.h"
#include "foundation/data_manager.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/in_app_event.h"
#include "foundation/level_conf_mgr.h"
#include "foundation/neighbours.h"
#include "foundation/user_module.h"
#include "home/area_module.h"
#include "home/home_view.h"
#include "home/install.h"
#include "home/main_view.h"
#include "ui/main_task_controller.h"
#include "ui/ui_mgr.h"

namespace {

InAppEvent& Link() {
    return InAppEvent::Instance();
}
// A link counts as pending while either name is set, so following it has to clear them.
bool IsPending() {
    return !Link().EventRoom.empty() || !Link().EventName.empty();
}
bool IsInTreasureRoom() {
    return AskNeighbours().isInGarden();
}

bool IsIgnored() {  // the tutorial has the word
    const bool isAttireNew = !DataManager::Get<UserModule>().IsFinishRoleGuide;
    return AskNeighbours().isHomeGuideUp() || (isAttireNew && MainView::Instance->CurIndex() == HomePage::Attire);
}

// Each way through calls done or passes it on, since the main tasks may be waiting for it. With
// area 7 current, a link to 7 does nothing, one to 8 offers the unlocking if 7 is finished and its
// rewards are taken, and others lead to the list.
void OpenRoom(const Action& done) {
    auto& area = DataManager::Get<AreaModule>();
    const int room = Link().GetEventRoomID();
    if (room == 0) return done();
    if (IsIgnored() || (room == area.Id && !IsInTreasureRoom())) {
        Link().EventRoom.clear();
        return done();
    }
    if (room == area.Id + 1 && !IsInTreasureRoom() && area.IsFinishAndReceived()) {
        Link().EventRoom.clear();
        MainView::Instance->MoveTo(HomePage::Home);
        const Ref<Node> unlock = UIMgr::Instance->PopView("UnlockView", PopType::Normal, PopupStyle::Bounce);
        unlock ? unlock->Get<BaseView>()->RegisterMainTaskCallBackEvent(done) : done();
        return;
    }
    // EventRoom stays set on this way, for the list to find the room by.
    const Action showList = [done] {  // which turns to the room
        MainView::Instance->MoveTo(HomePage::Areas);
        done();
    };
    // When the home's controls are out, they come back first and the list follows as their
    // callback.
    HomeView::Instance->IsUIOut() ? HomeView::Instance->UIMoveIn(showList) : showList();
}

void OpenEvent(const Action& done) {
    // Taken out at once, so the event is used up even if the checks below turn it down.
    const std::string event = std::exchange(Link().EventName, "");
    const int64_t end = VLString::Int64Value(GlobalConf::GetString(GlobalConfig::TreasureEndTime));
    // The treasure opens just for players at the highest level, before its end time, with no
    // tutorial up and when they aren't in it already.
    if (event != "treasure" || IsIgnored() || IsInTreasureRoom() || UtcTimeUtil::Now() >= end ||
        !LevelConfMgr::IsLevelMax(DataManager::Get<UserModule>().Level)) {
        return done();
    }
    MainView::Instance->MoveTo(HomePage::Home);
    HomeView::Instance->Open({"TreasureView"}, done);
}

void Follow(const Action& done) {
    // A room goes before an event. If a link has both, the event's name stays pending.
    if (!Link().EventRoom.empty()) return OpenRoom(done);
    OpenEvent(done);
}

void OnNewLink() {  // while the game runs
    if (!HomeView::Instance || IsIgnored()) return;
    if (!MainTaskController::IsCompletedAllTasks()) {
        // Put off until the main tasks are through. The link is read when this runs, so a newer
        // one that came meanwhile is the one followed.
        MainTaskController::Instance->OnCompletedAllTasks = [] { Follow({}); };
    } else if (!UIMgr::Instance->HasPopView()) {
        // Under an open popup nothing happens, and the link stays pending.
        Follow({});
    }
}

// At the start, the link takes its turn among the main tasks, and done lets the next one go on.
const RegisterMainTask Task({EMainTaskType::DeepLink, IsPending, [](const Action& done) {
                                 UIMgr::Instance->SetAutoMoveIn(false);
                                 Follow(done);
                             }});

}  // namespace

void ListenForDeepLinks() {
    EnumEvent::Register(EventDefine::EventKeyNewRoom, OnNewLink);
    EnumEvent::Register(EventDefine::EventKeyNewEvent, OnNewLink);
}
