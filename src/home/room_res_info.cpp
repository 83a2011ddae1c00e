/*
 * Shows building as clips played on the room while the skin nodes of its pieces are switched on.
 * PlayBuild does this for one piece, PlayReplay for the pieces among the room's direct children.
 * Both wait for PlayClip and then switch the skin off again. A missing clip ends that wait at
 * once.
 */
#include "home/room_res_info.h"

#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"

namespace {

const Registered<RoomResInfo> RoomResInfoClass("RoomResInfo");
const Registered<AreaNodeInfo> AreaNodeInfoClass("AreaNodeInfo");

std::vector<Ref<AreaNodeInfo>> PiecesOf(const Node& room) {
    std::vector<Ref<AreaNodeInfo>> pieces;
    for (Node* child = room.FirstChild(); child; child = child->Next()) {
        if (const Ref<AreaNodeInfo> piece = child->Get<AreaNodeInfo>()) pieces.push_back(piece);
    }
    return pieces;
}

Routine PlayClip(Ref<Node> room, std::string name) {
    Clip* clip = Clip::Find(name);
    if (!clip) co_return;  // it stands there at once
    const Ref<Clips> player = room->Get<Clips>();
    if (!player->Find(name)) player->Add(name, clip);
    player->Play(name);
    // The test for an empty player comes first, so the wait also ends when the player goes with
    // its room.
    co_await Until([&] { return !player || !player->IsPlaying(); });
}

}  // namespace

std::string RoomResInfo::GetNodeName(int task) const {
    // Tasks are keyed by their decimal text, so task 7 is looked up as "7".
    const auto found = fields.nodes.find(std::to_string(task));
    return found == fields.nodes.end() ? "" : found->second;
}

void AreaNodeInfo::SetSkinGoActive(bool on) {
    for (const Ref<Node>& part : fields.skin) part->SetOn(on);
}

Routine PlayBuild(Ref<Node> room, Ref<Node> piece) {
    const Ref<AreaNodeInfo> info = piece->Get<AreaNodeInfo>();
    info->SetSkinGoActive(true);
    piece->SetOn(true);
    co_await PlayClip(room, info->fields.clip);
    info->SetSkinGoActive(false);
}

Routine PlayReplay(Ref<Node> room) {
    for (const Ref<AreaNodeInfo>& piece : PiecesOf(*room)) piece->SetSkinGoActive(true);
    co_await PlayClip(room, room->Get<RoomResInfo>()->fields.replay);
    for (const Ref<AreaNodeInfo>& piece : PiecesOf(*room)) piece->SetSkinGoActive(false);
}
