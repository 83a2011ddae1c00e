// Widget with a racer's avatar and frame. The player's own updates when they choose another avatar.
#pragma once
#include <optional>

#include "assets/dynamic_image.h"
#include "engine/scene/part.h"

class RaceAvatarItem final : public Component {
public:
    void InitRaceAvatarItem(size_t index);  // index into RaceRound::RacePlayers
    void OnCreate() override;
    void OnDestroy() override;

private:
    void UpdateRaceAvatarItem();

    Part<Image> _avatarImg{this, "Avatar"};
    std::optional<DynamicImageSprite> _avatar, _frame;
    std::optional<size_t> _index;
};
