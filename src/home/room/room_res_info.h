// What a room's template says of the room and of its pieces.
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
        std::string replay;                        // the clip that replays the whole build
        std::map<std::string, std::string> nodes;  // task id to the piece's node name
    } fields;
    std::string GetNodeName(int task) const;  // "" for a task without one

    // Not called by the game
    enum class PictureKind { Animation, Bg, Nodes };
    std::string GetPictureFolder(PictureKind kind) const;  // for authoring tools; the game loads by asset key
};

// On a piece's root. Clips find it as a child of the room, by its own name.
class AreaNodeInfo final : public Component {
public:
    struct Fields {
        std::string clip;               // the build animation
        std::vector<Ref<Node>> skin;    // shown only during the clip: dust, a sweep of light
        std::vector<Ref<Node>> normal;  // hidden during the clip
    } fields;
    void SetSkinGoActive(bool on);
    void SetNormalGoActive(bool on);
};
