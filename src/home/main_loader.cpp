/*
 * Decides which rooms are in memory: the current one, the next one prepared ahead, and one being
 * replayed. Each has its own loader, and EnterNewRoom turns the prepared loader into the current
 * one once the player's area changes. The functions at the end load, prepare and release the main
 * view and the outer pages.
 */
#include "home/main_loader.h"

#include "assets/res_mgr.h"
#include "foundation/app_life_cycle.h"
#include "foundation/cache.h"
#include "home/install.h"
#include "home/room/area_module.h"
#include "scenes/resident.h"

namespace {

constexpr char OuterPages[] = "View/MainOtherView.prefab";

}  // namespace

MainLoader& MainLoader::Instance() {
    return static_cast<MainLoader&>(*Resident::Instance().MainLoader);
}

Routine MainLoader::StartUp() {
    return AppLifeCycle::LoadFor(SceneType::Main);
}

void MainLoader::Release() {
    if (InstantiateGroup.IsReady(OuterPages)) InstantiateGroup.ReleaseOne(OuterPages);
}

RoomLoader& MainLoader::CurRoomLoader() {
    if (!_roomLoader) _roomLoader = std::make_unique<RoomLoader>(AreaProgress().Id);
    return *_roomLoader;
}

Routine MainLoader::WaitLoadRoomRes() {
    EnterNewRoom();
    return CurRoomLoader().LoadRoomRes();
}

// With room 3 loaded and the player in area 4, loader 3 is released and the prepared one moves up.
// If that one is for another area it is released too, and the empty slot makes CurRoomLoader
// create the right loader on the next call.
void MainLoader::EnterNewRoom() {
    const int area = AreaProgress().Id;
    if (CurRoomLoader().Id() == area) return;
    _roomLoader->Release();
    _roomLoader = std::move(_nextRoomLoader);
    if (_roomLoader && _roomLoader->Id() != area) std::exchange(_roomLoader, {})->Release();
}

void MainLoader::PrepareNextRoom(int nextId) {
    if (_nextRoomLoader) return;
    _nextRoomLoader = std::make_unique<RoomLoader>(nextId);
    _nextRoomLoader->PrepareEmptyRoom();
}

void MainLoader::SetReplayId(int area) {
    ReleaseReplayRes();
    _replayId = area;
    if (area != CurRoomLoader().Id()) _replayRoomLoader = std::make_unique<RoomLoader>(area);
}

// Replaying the current room borrows its loader, so the room isn't loaded twice and
// ReleaseReplayRes leaves it alone.
RoomLoader* MainLoader::GetReplayLoader() {
    return _replayId == CurRoomLoader().Id() ? &CurRoomLoader() : _replayRoomLoader.get();
}

void MainLoader::ReleaseReplayRes() {
    _replayId = 0;
    if (_replayRoomLoader) std::exchange(_replayRoomLoader, {})->Release();
}

Routine LoadMainView() {
    const std::vector<std::string> pager = {"View/MainView.prefab"};
    co_await ResMgr::Instance->PrefabGroup.WaitLoadGroup(pager);
}

void PrepareOuterPages() {
    MainLoader::Instance().InstantiateGroup.TryPrepare(OuterPages);
}

void ReleaseMainView() {
    MainLoader::Instance().Release();
}
