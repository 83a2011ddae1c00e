/*
 * Switches how sprites react to a mask before and after a build clip. A single build addresses the
 * controller of one piece, while a replay applies the same switch to the pieces among the room's
 * children.
 */
#include "home/room/room_masks.h"

#include "engine/scene/registered.h"
#include "home/room/room_loader.h"

namespace {

const Registered<MaskInoutController> MaskInoutControllerClass("MaskInoutController");
const Registered<MaskReplayController> MaskReplayControllerClass("MaskReplayController");

}  // namespace

void MaskInoutController::MaskTurn(const std::vector<Ref<Node>>& sprites, MaskUse use) {
    // Each listed node must carry a PictureComponent.
    for (const Ref<Node>& sprite : sprites) sprite->Get<PictureComponent>()->fields.mask = use;
}

void MaskInoutController::MaskTurnToNone() {
    MaskTurn(fields.toOut, MaskUse::None);
    MaskTurn(fields.toIn, MaskUse::None);
}

void MaskInoutController::MaskTurnInOutSide() {
    MaskTurnToOutside();
    MaskTurnToInside();
}

void MaskReplayController::ForPieces(void (MaskInoutController::*turn)()) {
    for (const Ref<Node>& piece : node->Children()) {
        const Ref<MaskInoutController> masks = piece->Get<MaskInoutController>();
        // A child whose name doesn't start with a number isn't treated as a piece and keeps its
        // mask settings.
        if (masks && RoomLoader::NodeNameToId(piece->Name()) != 0) (*masks.*turn)();
    }
}
