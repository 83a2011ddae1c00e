/*
 * Runs the girl's role controller from coroutines. Live greets once the home is idle, then picks a
 * random gesture every 8 to 12 seconds, while WatchBuild and Clap answer events in the room. Live
 * holds its gestures back while _watching runs.
 */
#include "home/room/room_girl.h"

#include "engine/base/random.h"
#include "engine/scene/registered.h"
#include "home/pages/home_view.h"
#include "level/run/game_data_mgr.h"
#include "scenes/loading_mgr.h"

namespace {
const Registered<RoomGirl> RoomGirlClass("RoomGirl");
constexpr const char* Gestures[] = {RoleDefine::GirlLookLeft, RoleDefine::GirlLookRight, RoleDefine::GirlSway};
}  // namespace

Routine RoomGirl::Live() {
    // Read before the wait, so a later change of the flag has no effect on the greeting.
    const bool comesStar = GameDataMgr::Instance().IsGameBack;  // she will clap for it
    co_await Until([] { return !LoadingMgr::IsSceneCovered() && HomeView::Instance && HomeView::Instance->IsIdle(); });
    if (!comesStar) _role->PlayDressGreet();
    while (true) {
        co_await Seconds(LookRandom().Real(8, 12));
        if (_role->IsIdle() && !_watching) _role->PlayOnce(Gestures[LookRandom().Below(std::size(Gestures))]);
    }
}

void RoomGirl::Clap() {
    _role->PlayOnce(RoleDefine::GirlAcitonApplaud);
}

void RoomGirl::WatchBuild(const Node& at) {
    const bool isLeft = at.WorldPosition().x < node->WorldPosition().x;
    // Ending the previous watch keeps its cheer from cutting into the new look.
    _watching.End();
    _watching = Run(Watch(isLeft ? RoleDefine::GirlLookLeft : RoleDefine::GirlLookRight));
}

Routine RoomGirl::Watch(const char* look) {
    _role->PlayOnce(look);
    co_await Until([this] { return _role->IsIdle(); });
    _role->PlayCheer();
}
