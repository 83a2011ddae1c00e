// Loads what the home is made of, and owns the room loaders. All of it stays in memory while levels are played.
#pragma once
#include <memory>

#include "assets/instantiate_group.h"
#include "home/room/room_loader.h"
#include "scenes/loader.h"

class MainLoader final : public ILoader {
public:
    static MainLoader& Instance();  // the one that Resident owns

    ::InstantiateGroup InstantiateGroup{"MainInstantiate"};

    const char* SceneName() const override { return "Main"; }
    Routine StartUp() override;  // once, behind the splash
    void Release() override;     // what is not kept during a level

    // Waits for it if need be. Inactive until the caller has placed it.
    Ref<Node> GetSceneObject(const std::string& key) { return InstantiateGroup.GetOrWait(key); }

    // Of the player's area. When that has changed, the old room is released and the prepared one takes its place.
    RoomLoader& CurRoomLoader();
    Routine WaitLoadRoomRes() { return CurRoomLoader().LoadRoomRes(); }
    Ref<Node> FindRoomNode(const std::string& key);  // null unless the current room holds it
    void PrepareNextRoom(int nextId);

    void SetReplayId(int area);
    RoomLoader* GetReplayLoader();  // null without a replay
    void ReleaseReplayRes();

private:
    void EnterNewRoom(int area);

    std::unique_ptr<RoomLoader> _roomLoader, _nextRoomLoader, _replayRoomLoader;
    int _replayId = 0;
};
