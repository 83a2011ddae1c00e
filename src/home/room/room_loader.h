// Loads the room of one area: what was built in it, and what may be built next.
#pragma once
#include <string>

#include "assets/dynamic_atlas.h"
#include "assets/instantiate_group.h"
#include "engine/graphics/picture.h"

class RoomLoader : public Object {
public:
    explicit RoomLoader(int area);
    int Id() const { return _id; }
    bool IsCurRoom() const;
    const std::string& RoomName() const { return _roomName; }

    Routine LoadRoomRes();      // with the finished pieces. Does nothing when it is there already
    Routine LoadFullRoomRes();  // with every piece, for a replay
    void PrepareEmptyRoom();    // in the background, for an area that may begin soon
    void EnterNewRoom();
    void PrepareNextNodes();  // in the background
    void Release();

    // Null until it is loaded. Who shows it gives it a parent and switches it on.
    Ref<Node> RoomGo() const { return _roomGo; }
    void RecyleRoom();        // parks it, inactive
    void LoadRoomBg() const;  // its background becomes the shared one
    void RebackRoomAtlas();   // loads its background and its pictures again after a level

    Ref<Node> GetCacheNode(int task);                 // the task's piece, put into the room; inactive until it is built
    Ref<Node> FindCacheNode(const std::string& key);  // null unless it is loaded
    Picture GetTaskIconAsset(int task) const;         // null for an unknown task
    static int NodeNameToId(std::string_view name);   // "12_Sofa": 12; 0 without a leading digit

private:
    Routine LoadSelectNodeSync();
    Routine LoadRoom(std::string key);
    std::vector<Picture> CreateWebpTexture(const Node& root);  // puts the pictures below it into the room atlas
    void OnCacheNodeFinished(const std::string& key);
    void PrepareIconAsset(int task) const;
    std::string RoomPrefabName() const { return _roomName + "Prefab"; }
    std::string GetNodePrefab(int task) const;  // "" without a room, and for tasks without a piece

    const int _id;
    std::string _roomName;
    InstantiateGroup _cacheNodes{"RoomNodes"};  // the room itself, too
    Ref<Node> _roomGo;
    DynamicAtlasType _atlasType = DynamicAtlasType::Room1;  // a replay takes the second, so the current room stays
    bool _usesAtlas = false;
};
