// Loads the home scene's assets and owns the room loaders. The current room stays in memory during levels.
#pragma once
#include <memory>

#include "assets/instantiate_group.h"
#include "home/room/room_loader.h"
#include "scenes/loader.h"

class MainLoader final : public ILoader {
public:
    static MainLoader& Instance();  // owned by Resident

    ::InstantiateGroup InstantiateGroup{"MainInstantiate"};

    const char* SceneName() const override { return "Main"; }
    Routine StartUp() override;  // once, during the splash screen
    void Release() override;     // frees the outer pages before a level

    // Blocks until the instance is ready. It is inactive until the caller activates it.
    Ref<Node> GetSceneObject(const std::string& key) { return InstantiateGroup.GetOrWait(key); }

    RoomLoader& CurRoomLoader();  // changes only in EnterNewRoom
    Routine WaitLoadRoomRes();    // loads the room of the player's area, unless it is loaded
    void PrepareNextRoom(int nextId);
    void EnterNewRoom();  // if the player's area has changed, releases the old room and takes the preloaded one

    void SetReplayId(int area);
    RoomLoader* GetReplayLoader();  // null without a replay
    void ReleaseReplayRes();

private:
    std::unique_ptr<RoomLoader> _roomLoader, _nextRoomLoader, _replayRoomLoader;
    int _replayId = 0;
};
