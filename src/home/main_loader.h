// Loads what the home is made of, and owns the room loaders. All of it stays in memory while levels are played.
#pragma once
#include <memory>

#include "assets/instantiate_group.h"
#include "core/singleton.h"
#include "home/room_loader.h"

class MainLoader : public Singleton<MainLoader> {
public:
    ::InstantiateGroup InstantiateGroup{"MainInstantiate"};

    Routine StartUp();  // once, behind the splash
    void Release();     // what is not kept during a level

    // Waits for it if need be. Inactive until the caller has placed it.
    Ref<Node> GetSceneObject(const std::string& key) { return InstantiateGroup.GetOrWait(key); }

    // Of the player's area. When that has changed, the old room is released and the prepared one takes its place.
    RoomLoader& CurRoomLoader();
    void PrepareNextRoom(int nextId);

    void SetReplayId(int area);
    RoomLoader* GetReplayLoader();  // null without a replay
    void ReleaseReplayRes();

private:
    std::unique_ptr<RoomLoader> _roomLoader, _nextRoomLoader, _replayRoomLoader;
    int _replayId = 0;
};
