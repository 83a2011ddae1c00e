#include "events/race/race_avatar_item.h"

#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "events/race/race_module.h"

namespace {

const Registered<RaceAvatarItem> RaceAvatarItemClass("RaceAvatarItem");

void BindAvatar(std::optional<DynamicImageSprite>& sprite, const std::string& name, Ref<Image> image) {
    if (sprite) return sprite->UpdateSprite(name);
    sprite.emplace(name, "Avatar", DynamicAtlasMgr::Instance().AvatarAtlas(), image);
}

}  // namespace

void RaceAvatarItem::OnCreate() {
    EnumEvent::Register(EventDefine::PlayerAvatarChange, {this, &RaceAvatarItem::UpdateRaceAvatarItem});
}

void RaceAvatarItem::OnDestroy() {
    _avatar.reset();
    _frame.reset();
}

void RaceAvatarItem::InitRaceAvatarItem(size_t index) {
    _index = index;
    UpdateRaceAvatarItem();
}

void RaceAvatarItem::UpdateRaceAvatarItem() {
    if (!_index) return;
    const RacePlayer& player = Race().RaceRound.RacePlayers[*_index];
    LogHelp::LogDebug(LogLabel::System, "UpdateRaceAvatarItem!!!!");
    LogHelp::LogDebug(LogLabel::System, "avatarPath:{}", player.GetAvatarID());
    BindAvatar(_avatar, player.GetAvatarID(), _avatarImg);
    BindAvatar(_frame, player.GetFrameID(), node->Get<Image>());
}
