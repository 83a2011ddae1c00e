/*
 * Loads an area's room and pieces through one InstantiateGroup and puts their pictures into a
 * dynamic atlas. The normal path waits for the room prefab, then for the pieces of the finished
 * tasks, parents those to the room and preloads what comes next; a replay loads a single full
 * prefab instead. The keys of pieces come from the room's RoomResInfo, so the room has to be there
 * before a piece can be requested.
 */
#include "home/room/room_loader.h"

#include <charconv>

#include "assets/dynamic_image.h"
#include "assets/res_mgr.h"
#include "assets/webp_image.h"
#include "core/log_help.h"
#include "engine/time/clocks.h"
#include "foundation/tables/config_mgr.h"
#include "home/room/area_conf.h"
#include "home/room/area_module.h"
#include "home/room/area_task_conf.h"
#include "home/room/room_res_info.h"

RoomLoader::RoomLoader(int area) : _id(area) {
    // An unknown area leaves the name empty, which RoomView::LoadArea reports.
    if (const AreaBaseConf* conf = ConfigMgr::Get<AreaConf>().Find(area)) _roomName = conf->ResourceName;
    _cacheNodes.OnLoadFinished = {this, &RoomLoader::OnCacheNodeFinished};
}

bool RoomLoader::IsCurRoom() const {
    return _id == AreaProgress().Id;
}

std::string RoomLoader::GetNodePrefab(int task) const {
    const Ref<RoomResInfo> info = _roomGo ? _roomGo->Get<RoomResInfo>() : nullptr;
    const std::string name = info ? info->GetNodeName(task) : "";
    // With the room name "A1" and the node "12_Sofa" this gives "A1Nodes/12_Sofa.prefab".
    return name.empty() ? name : _roomName + "Nodes/" + name + ".prefab";
}

int RoomLoader::NodeNameToId(std::string_view name) {
    const auto isDigit = [](char character) { return character >= '0' && character <= '9'; };
    if (name.empty() || !isDigit(name[0])) return 0;
    std::string digits(name);
    std::erase_if(digits, std::not_fn(isDigit));
    int id = 0;  // stays 0 when the number is too large
    std::from_chars(digits.data(), digits.data() + digits.size(), id);
    return id;
}

// --- Loading

Routine RoomLoader::LoadRoom(std::string key) {
    Release();  // the previous instance may have been destroyed with its scene
    const std::vector<std::string> keys = {key};
    co_await _cacheNodes.WaitLoadGroup(keys);
    _roomGo = _cacheNodes.GetOrWait(key);
    if (const Ref<RoomResInfo> info = _roomGo ? _roomGo->Get<RoomResInfo>() : nullptr)
        info->fields.background.Prepare();
}

Routine RoomLoader::LoadRoomRes() {
    if (_roomGo) co_return;
    co_await LoadRoom(RoomPrefabName());
    if (_roomGo) co_await LoadSelectNodeSync();
}

Routine RoomLoader::LoadFullRoomRes() {
    // Has to precede CreateWebpTexture, which copies the type into each renderer.
    _atlasType = DynamicAtlasType::Room2;
    co_await LoadRoom(_roomName + "Full");
    if (_roomGo) co_await WaitUntilDecoded(CreateWebpTexture(*_roomGo));
}

// The returned pictures may still be decoding. The two loading routines wait for them with
// WaitUntilDecoded; AddToRoom and RebackRoomAtlas don't.
std::vector<Picture> RoomLoader::CreateWebpTexture(const Node& root) {
    std::vector<Picture> pictures;
    for (const Ref<DynamicRoomRenderer>& renderer : root.GetAllBelow<DynamicRoomRenderer>()) {
        renderer->fields.AtlasType = _atlasType;
        pictures.push_back(renderer->CreateTexture());
        _usesAtlas = true;
    }
    DynamicAtlasMgr::Instance().ApplyRoomAtlas();
    return pictures;
}

void RoomLoader::OnCacheNodeFinished(const std::string& key) {
    // The key of the room itself lacks the "Nodes/" part, so only pieces pass, and only while a
    // room is loaded.
    if (!_roomGo || !key.starts_with(_roomName + "Nodes/")) return;
    // No texture is made here, but the flag makes Release clear the atlas even if the queued piece
    // never joins the room.
    _usesAtlas = true;
    ResMgr::Instance->EnqueueNode(key);
}

Routine RoomLoader::LoadSelectNodeSync() {
    // A copy, so that both loops go over the same tasks even if the progress changes during the
    // wait.
    const std::vector<int> built = AreaProgress().FinishTaskIds;
    std::vector<std::string> keys;
    for (int task : built) {
        if (const std::string key = GetNodePrefab(task); !key.empty()) keys.push_back(key);
    }
    LogHelp::LogDebug(LogLabel::System, "LoadSelectNodeSync0 RunTime {}", DeviceTime().RealSeconds());
    if (!keys.empty()) {
        // The pieces are awaited as one group, so GetCacheNode below need not block on them one by
        // one.
        co_await _cacheNodes.WaitLoadGroup(keys);
        LogHelp::LogDebug(LogLabel::System, "LoadSelectNodeSync1 RunTime {}", DeviceTime().RealSeconds());
    }
    for (int task : built) {
        const Ref<Node> piece = GetCacheNode(task);
        if (!piece) continue;
        AddToRoom(piece);
        const int id = NodeNameToId(piece->Name());
        // Such a piece is already parented to the room, but it isn't activated.
        if (id == 0) {
            LogHelp::LogError(LogLabel::System, "{} node id error! {}", _roomName, piece->Name());
            continue;
        }
        piece->SetOn(true);
        LogHelp::LogDebug(LogLabel::System, "LoadSelectNodeSync node {} RunTime {}", id, DeviceTime().RealSeconds());
    }
    // AddToRoom has requested the pieces' textures without waiting. This pass over the whole room
    // gathers them together with the room's own, so that the wait covers them all.
    if (_roomGo) co_await WaitUntilDecoded(CreateWebpTexture(*_roomGo));
    PrepareNextNodes();
}

void RoomLoader::PrepareEmptyRoom() {
    _cacheNodes.TryPrepare(RoomPrefabName());
}

void RoomLoader::EnterNewRoom() {
    // The room has to be set before PrepareNextNodes: without it GetNodePrefab returns "" and only
    // icons would be preloaded.
    _roomGo = _cacheNodes.GetOrWait(RoomPrefabName());
    PrepareNextNodes();
}

void RoomLoader::PrepareNextNodes() {
    auto& area = AreaProgress();
    std::vector<int> tasks = area.PeekNextTasks();
    // Open tasks go in front of those that follow them, so the pieces that can be paid for now are
    // requested first.
    tasks.insert(tasks.begin(), area.CurTaskIds.begin(), area.CurTaskIds.end());
    for (int task : tasks) {
        PrepareIconAsset(task);
        if (const std::string key = GetNodePrefab(task); !key.empty()) _cacheNodes.TryPrepare(key);
    }
}

void RoomLoader::PrepareIconAsset(int task) const {
    if (const Picture icon = GetTaskIconAsset(task)) icon.Prepare();
}

void RoomLoader::Release() {
    _cacheNodes.ReleaseAll();
    _roomGo = {};
    // The flag is reset as it is read, so a repeated Release leaves the atlas alone. LoadRoom
    // relies on this, as it calls Release even when nothing was loaded.
    if (std::exchange(_usesAtlas, false)) DynamicAtlasMgr::Instance().GetDynamicAtlasByType(_atlasType).Clear();
}

// --- Showing

void RoomLoader::RecyleRoom() {
    if (!_roomGo) return;
    _roomGo->SetOn(false);
    // Under the group's root the room stays loaded, and RebackRoomAtlas still reaches it there.
    _roomGo->SetParent(_cacheNodes.GetRoot(), Keep::Local);
}

void RoomLoader::LoadRoomBg() const {
    const Ref<RoomResInfo> info = _roomGo ? _roomGo->Get<RoomResInfo>() : nullptr;
    if (info) ResMgr::Instance->CreateBgSprte(info->fields.background);
}

void RoomLoader::RebackRoomAtlas() {
    LoadRoomBg();
    if (_roomGo) CreateWebpTexture(*_cacheNodes.GetRoot());  // the root holds the room and the preloaded pieces
}

Ref<Node> RoomLoader::GetCacheNode(int task) {
    const std::string key = GetNodePrefab(task);
    const Ref<Node> piece = key.empty() ? nullptr : _cacheNodes.GetOrWait(key);
    // Clips find a piece by its name as a child of the room, and NodeNameToId reads its number
    // from the name. A piece implies a non-empty key and so a room, which is why _roomGo isn't
    // tested.
    if (piece) piece->SetName(_roomGo->Get<RoomResInfo>()->GetNodeName(task));
    return piece;
}

void RoomLoader::AddToRoom(Ref<Node> piece) {
    piece->SetParent(_roomGo, Keep::Local);
    CreateWebpTexture(*piece);
}

Ref<Node> RoomLoader::FindCacheNode(const std::string& key) {
    // Asking first avoids the blocking wait of GetOrWait for a key that is still loading.
    return _cacheNodes.IsReady(key) ? _cacheNodes.GetOrWait(key) : nullptr;
}

Picture RoomLoader::GetTaskIconAsset(int task) const {
    const TaskConf* conf = AreaProgress().GetTaskConfById(task);
    if (!conf) return {};
    const std::string key = _roomName + "Icon/" + conf->Icon;
    return Picture::Exists(key) ? Picture(key) : Picture();
}
