// The masks that uncover a room's pieces while they are built.
#pragma once
#include <vector>

#include "engine/graphics/image.h"
#include "engine/scene/component.h"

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
