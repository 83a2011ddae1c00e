/*
 * Keeps the room of the player's area loaded, along with the pieces its tasks add. The room has to
 * come first, because its RoomResInfo holds the piece names from which NodeKey builds keys. The
 * finished pieces follow, then those of current and upcoming tasks are prepared. Rooms owns up to
 * two loaders and moves the next one into the current one's place when the area changes.
 */
#include "home/room_loader.h"

#include "assets/res_mgr.h"
#include "foundation/cache.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "home/area_conf.h"
#include "home/area_module.h"
#include "home/area_task_conf.h"
#include "home/install.h"
#include "home/room_res_info.h"

RoomLoader::RoomLoader(int area) : _area(area) {
    if (const AreaBaseConf* conf = ConfigMgr::Get<AreaConf>().Find(area)) _roomName = conf->ResourceName;
}

// Empty without a loaded room or for a task without a piece, and callers then skip the task. Room
// name "Rooms/A/" and piece "Lamp" give "Rooms/A/Nodes/Lamp.prefab".
std::string RoomLoader::NodeKey(int task) const {
    const std::string name = _roomGo ? _roomGo->Get<RoomResInfo>()->GetNodeName(task) : "";
    return name.empty() ? name : _roomName + "Nodes/" + name + ".prefab";
}

// --- Loading

Routine RoomLoader::LoadRoomRes() {
    if (_roomGo) co_return;
    Release();  // what is left of one that went with its scene
    std::vector<std::string> keys = {PrefabKey()};
    co_await _cacheNodes.WaitLoadGroup(keys);
    _roomGo = _cacheNodes.GetOrWait(PrefabKey());
    // A failed load leaves _roomGo empty, so a later call starts over.
    if (!_roomGo) co_return;
    _roomGo->Get<RoomResInfo>()->fields.background.Prepare();
    const std::vector<int>& built = DataManager::Get<AreaModule>().FinishTaskIds;
    keys.clear();
    for (int task : built) {
        if (const std::string key = NodeKey(task); !key.empty()) keys.push_back(key);
    }
    if (!keys.empty()) co_await _cacheNodes.WaitLoadGroup(keys);
    for (int task : built) {
        if (const Ref<Node> piece = GetCacheNode(task)) piece->SetOn(true);
    }
    PrepareNextNodes();
}

void RoomLoader::PrepareEmptyRoom() {
    _cacheNodes.TryPrepare(PrefabKey());
}

void RoomLoader::EnterNewRoom() {
    _roomGo = _cacheNodes.GetOrWait(PrefabKey());
    PrepareNextNodes();
}

void RoomLoader::PrepareNextNodes() {
    auto& area = DataManager::Get<AreaModule>();
    std::vector<int> tasks = area.PeekNextTasks();
    // Current tasks go in front, so they are requested before later ones: current {4, 5} and next
    // {6} give 4, 5, 6.
    tasks.insert(tasks.begin(), area.CurTaskIds.begin(), area.CurTaskIds.end());
    for (int task : tasks) {
        GetTaskIcon(task).Prepare();
        if (const std::string key = NodeKey(task); !key.empty()) _cacheNodes.TryPrepare(key);
    }
}

void RoomLoader::Release() {
    _cacheNodes.ReleaseAll();
    _roomGo = {};
}

// --- Showing

void RoomLoader::RecyleRoom() {
    if (!_roomGo) return;
    _roomGo->SetOn(false);
    // Back under the cache's root, the room no longer hangs on the view's node and doesn't go when
    // that does.
    _roomGo->SetParent(_cacheNodes.GetRoot(), Keep::Local);
}

void RoomLoader::LoadRoomBg() const {
    if (_roomGo) ResMgr::Instance->CreateBgSprte(_roomGo->Get<RoomResInfo>()->fields.background);
}

Ref<Node> RoomLoader::GetCacheNode(int task) {
    const std::string key = NodeKey(task);
    const Ref<Node> piece = key.empty() ? nullptr : _cacheNodes.GetOrWait(key);
    if (!piece) return nullptr;
    piece->SetName(_roomGo->Get<RoomResInfo>()->GetNodeName(task));
    piece->SetParent(_roomGo, Keep::Local);
    return piece;
}

Picture RoomLoader::GetTaskIcon(int task) const {
    const TaskConf* conf = DataManager::Get<AreaModule>().GetTaskConfById(task);
    return conf ? Picture(_roomName + "Icon/" + conf->Icon) : Picture();
}

// --- All of them

RoomLoader& Rooms::Current() {
    const int area = DataManager::Get<AreaModule>().Id;
    // Going from area 3 to 4 releases room 3 and takes over _next with what it has prepared. The
    // move empties _next, so PrepareNextRoom can make one for area 5. If _next was missing or
    // belongs to another area, a fresh loader is made below.
    if (_current && _current->Area() != area) {
        _current->Release();
        _current = std::move(_next);
    }
    if (!_current || _current->Area() != area) _current = std::make_unique<RoomLoader>(area);
    return *_current;
}

void Rooms::PrepareNextRoom() {
    if (_next) return;
    _next = std::make_unique<RoomLoader>(DataManager::Get<AreaModule>().Id + 1);
    _next->PrepareEmptyRoom();
}

Routine LoadCurrentRoom() {
    return Rooms::Instance().Current().LoadRoomRes();
}

void RecycleCurrentRoom() {
    Rooms::Instance().Current().RecyleRoom();
}
