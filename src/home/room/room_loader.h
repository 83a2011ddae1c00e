// Loads one area's room with its finished pieces, and preloads the pieces that can be built next.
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

    Routine LoadRoomRes();      // with the finished pieces. No effect if already loaded
    Routine LoadFullRoomRes();  // with every piece, for a replay
    void PrepareEmptyRoom();    // asynchronous, for an area about to be unlocked
    void EnterNewRoom();
    void PrepareNextNodes();  // asynchronous
    void Release();

    // Null until loaded. The caller parents and activates it.
    Ref<Node> RoomGo() const { return _roomGo; }
    void RecyleRoom();        // deactivates the room and takes it out of the scene
    void LoadRoomBg() const;  // its background becomes the shared one
    void RebackRoomAtlas();   // reloads its background and atlas textures after a level

    Ref<Node> GetCacheNode(int task);                 // the task's piece, by its own name; blocks until it is loaded
    void AddToRoom(Ref<Node> piece);                  // inactive until it is built
    Ref<Node> FindCacheNode(const std::string& key);  // null unless it is loaded
    Picture GetTaskIconAsset(int task) const;         // null for an unknown task or a missing icon
    static int NodeNameToId(std::string_view name);   // "12_Sofa": 12; 0 without a leading digit

private:
    Routine LoadSelectNodeSync();
    Routine LoadRoom(std::string key);
    std::vector<Picture> CreateWebpTexture(const Node& root);  // adds the subtree's pictures to the room atlas
    void OnCacheNodeFinished(const std::string& key);
    void PrepareIconAsset(int task) const;
    std::string RoomPrefabName() const { return _roomName + "Prefab"; }
    std::string GetNodePrefab(int task) const;  // "" without a room, and for tasks without a piece

    const int _id;
    std::string _roomName;
    InstantiateGroup _cacheNodes{"RoomNodes"};  // holds the pieces and the room itself
    Ref<Node> _roomGo;
    DynamicAtlasType _atlasType = DynamicAtlasType::Room1;  // a replay uses Room2, to keep the current atlas
    bool _usesAtlas = false;
};
