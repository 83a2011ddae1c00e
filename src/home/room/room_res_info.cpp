/*
 * Answers lookups in the data of a room's template and toggles the two groups of parts that a
 * piece shows during and outside its build.
 */
#include "home/room/room_res_info.h"

#include "engine/scene/registered.h"

namespace {

const Registered<RoomResInfo> RoomResInfoClass("RoomResInfo");
const Registered<AreaNodeInfo> AreaNodeInfoClass("AreaNodeInfo");

}  // namespace

std::string RoomResInfo::GetNodeName(int task) const {
    // The keys are text, so task 12 is looked up as "12".
    const auto found = fields.nodes.find(std::to_string(task));
    return found == fields.nodes.end() ? "" : found->second;
}

std::string RoomResInfo::GetPictureFolder(PictureKind kind) const {
    const std::string root = "Assets/Res/Textures/Areas/" + fields.name + "/";
    if (kind == PictureKind::Animation) return root + "Animation";
    // For a room named Attic the folder ends in "Attic/AtticBg" or "Attic/AtticNodes".
    return root + fields.name + (kind == PictureKind::Bg ? "Bg" : "Nodes");
}

void AreaNodeInfo::SetSkinGoActive(bool on) {
    for (const Ref<Node>& part : fields.skin) part->SetOn(on);
}

void AreaNodeInfo::SetNormalGoActive(bool on) {
    for (const Ref<Node>& part : fields.normal) part->SetOn(on);
}
