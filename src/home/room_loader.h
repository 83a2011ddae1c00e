// The rooms that are held. They outlast visits to levels.
#pragma once
#include <memory>
#include <string>

#include "assets/instantiate_group.h"
#include "core/singleton.h"
#include "engine/graphics/picture.h"

// The room of one area: what was built in it, and what may be built next.
class RoomLoader : public Object {
public:
    explicit RoomLoader(int area);
    int Area() const { return _area; }

    Routine LoadRoomRes();    // beside the frame, with all that was built. Does nothing when it is there already
    void PrepareEmptyRoom();  // beside the frame, for an area that may begin soon
    void EnterNewRoom();      // it begins
    void PrepareNextNodes();  // beside the frame
    void Release();

    // None until it is loaded. Who shows it gives it a parent and switches it on.
    Ref<Node> RoomGo() const { return _roomGo; }
    void RecyleRoom();        // out of sight again
    void LoadRoomBg() const;  // its ground becomes what lies behind everything

    // The task's piece, put into the room. Its pictures may still be on their way when it isn't prepared.
    Ref<Node> GetCacheNode(int task);
    Picture GetTaskIcon(int task) const;  // none for an unknown one

private:
    std::string PrefabKey() const { return _roomName + "Prefab"; }
    std::string NodeKey(int task) const;  // "" without a room, and for tasks without a piece

    const int _area;
    std::string _roomName;
    InstantiateGroup _cacheNodes{"RoomNodes"};  // the room itself, too
    Ref<Node> _roomGo;
};

class Rooms : public Singleton<Rooms> {
public:
    RoomLoader& Current();   // of the player's area. Once that has changed, the old one goes
    void PrepareNextRoom();  // of the area after it

private:
    std::unique_ptr<RoomLoader> _current, _next;
};
