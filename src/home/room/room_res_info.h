// The components on rooms and their pieces, and the animations that build them.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/graphics/image.h"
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

// On a piece whose clip moves a Mask: the sprites that the mask cuts while the clip plays.
class MaskInoutController final : public Component {
public:
    struct Fields {
        std::vector<Ref<Node>> toOut, toIn;
    } fields;
    void MaskTurnToNone();
    void MaskTurnToInside() { MaskTurn(fields.toIn, MaskUse::Inside); }
    void MaskTurnToOutside() { MaskTurn(fields.toOut, MaskUse::Outside); }
    void MaskTurnInOutSide();

private:
    static void MaskTurn(const std::vector<Ref<Node>>& sprites, MaskUse use);
};

// On a room's root: switches the masks of all its pieces for a replay.
class MaskReplayController final : public Component {
public:
    void ReplayTurnInOutSide() { ForPieces(&MaskInoutController::MaskTurnInOutSide); }
    void ReplayTurnToNone() { ForPieces(&MaskInoutController::MaskTurnToNone); }

private:
    void ForPieces(void (MaskInoutController::*turn)());
};

Routine PlayBuild(Ref<Node> room, Ref<Node> piece);  // activates the piece and plays its build animation
Routine PlayReplay(Ref<Node> room);
