// What the roots of rooms and of their pieces say about themselves, and how a room shows its building.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/graphics/picture.h"
#include "engine/scene/component.h"

// On a room's root, beside its Clips.
class RoomResInfo final : public Component {
public:
    struct Fields {
        int id = 0;  // the area
        std::string name;
        Picture background;
        std::string replay;                        // a clip: all of it is built once more
        std::map<std::string, std::string> nodes;  // the piece of each task
    } fields;
    std::string GetNodeName(int task) const;  // "" for a task without one
};

// On a piece's root. Clips find it as a child of the room, by its own name.
class AreaNodeInfo final : public Component {
public:
    struct Fields {
        std::string clip;             // how it is built
        std::vector<Ref<Node>> skin;  // seen only meanwhile: dust, a sweep of light
    } fields;
    void SetSkinGoActive(bool on);
};

Routine PlayBuild(Ref<Node> room, Ref<Node> piece);  // which is still inactive
Routine PlayReplay(Ref<Node> room);
